#include "game/Player/ExperienceManager.h"

#include "game/Configs/LevelsConfig.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/progress/ZBPlayerLevelManager.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ExperienceManager {

namespace {
Service<ZBPlayerLevelManager> levels{"ExperienceManager"};
}  // namespace

void start() { levels.emplace(playerLevels()); }
void stop() { levels.reset(); }

int getCurrentLevel() { return levels->getLevel(); }
double getCurrentExpPercent() { return levels->getExperienceDelta() / getTotalExpForCurrentLevel() * 100; }
double getTotalExpForCurrentLevel() { return levels->getExperienceDeltaToLevelUp(); }

void increaseExp(int amount) {
    const int level = getCurrentLevel();
    const double percent = getCurrentExpPercent();
    const AtomicSave atomicSave;  // saves the experience together with the rewards of new levels
    levels->increaseExperience(amount);
    for (int reached = level + 1; reached <= getCurrentLevel(); ++reached) {
        const CreditEntry reward = levelReward(reached);
        ZBCredits::addCredits(reward.name, reward.quantity);
    }
    ZBNotification::announce(kExperienceManagerNotication,
                             {.initialLevel = level,
                              .finalLevel = getCurrentLevel(),
                              .initialExperiencePercent = percent,
                              .finalExperiencePercent = getCurrentExpPercent()});
}

void reset() { levels->reset(); }

}  // namespace ExperienceManager
