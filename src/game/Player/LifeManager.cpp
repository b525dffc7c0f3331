#include "game/Player/LifeManager.h"

#include <algorithm>

#include "game/Configs/Credits.h"
#include "game/Configs/UpgradableConfig.h"
#include "game/Player/ReviveManager.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace LifeManager {

namespace {

constexpr double kLowLife = 0.2;  // fraction of the maximum

Service<ZBUpgradable<UpgradeLevelInfo>> maximum{"LifeManager"};

void setLife(int life, int amount = 0, bool isCritical = false) {
    ZBCredits::setCredits(kCreditLife, life);
    ZBNotification::announce(kLifeManagerNotication, {.lifeAmount = getLife(),
                                                      .lifeMaxAmount = getLifeMaxAmount(),
                                                      .amount = amount,
                                                      .isCritical = isCritical});
}

}  // namespace

void start() { maximum.emplace(diamondUpgradable(kUpgradableLife)); }
void stop() { maximum.reset(); }

int getLife() { return static_cast<int>(std::clamp(ZBCredits::getCredits(kCreditLife), 0., 1e9)); }
int getLifeMaxAmount() { return maximum->getLevelInfo()->value; }
bool isLifeMaxed() { return getLife() == getLifeMaxAmount(); }
bool isLifeLow() { return getLife() <= kLowLife * getLifeMaxAmount(); }

void removeLife(int amount, bool isCritical) {
    const AtomicSave atomicSave;  // saves the lost health together with the hero's death
    setLife(std::max(0, getLife() - amount), -amount, isCritical);
    if (getLife() == 0) ReviveManager::heroDied();
}

void addLife(int amount) {
    const int gain = std::min(amount, getLifeMaxAmount() - getLife());
    setLife(getLife() + gain, gain);
}

void setLifeToZero() { setLife(0); }
void restoreFullLife() { setLife(getLifeMaxAmount()); }
void dispatchUpdatedEvent() { setLife(getLife()); }

}  // namespace LifeManager
