#include "game/Player/ReviveManager.h"

#include <algorithm>
#include <cmath>

#include "game/Configs/SettingKeys.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/LifeManager.h"
#include "platform/Clock.h"
#include "platform/Timer.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ReviveManager {

namespace {

using Phase = ReviveNotificationInfo::Phase;

constexpr double kDelayPerLevel = 30;
constexpr double kMaxReviveDelay = 300;
constexpr int kRestoredLife = 10;
constexpr double kNotDead = -1;

Timer autoUpdate;

double now() { return std::floor(Clock::wallTime()); }

void saveTimes(double death, double revival) {
    const AtomicSave atomicSave;
    ZBSettings::write(kSettingDeathTime, death);
    ZBSettings::write(kSettingReviveTime, revival);
}

void checkReviveTimer() {
    double death = ZBSettings::read<double>(kSettingDeathTime);
    double revival = ZBSettings::read<double>(kSettingReviveTime);
    // Limit the delay, because a damaged time in the settings could keep the hero dead for years.
    if (revival > death + kMaxReviveDelay) saveTimes(death, revival = death + kMaxReviveDelay);
    // If the player has set the clock back, move both times back, too, so that the hero doesn't stay dead
    // until the clock reaches the old time again.
    if (now() < death) {
        revival += now() - death;
        death = now();
        saveTimes(death, revival);
    }
    if (revival < now()) {
        heroRevived(true);
    } else {
        ZBNotification::announce(
            kReviveManagerNotication,
            {.phase = Phase::kUpdate, .deathTime = death, .reviveTime = revival, .currentTime = now()});
    }
}

void startAutoUpdate() {
    autoUpdate = Timer({.duration = 1000, .count = kEndlessCount, .onTick = checkReviveTimer});
}

}  // namespace

void start() {
    if (isHeroAlive()) return;
    startAutoUpdate();
    checkReviveTimer();
}
void stop() { autoUpdate.cancel(); }

bool isHeroAlive() { return ZBSettings::read<double>(kSettingReviveTime) == kNotDead; }

void heroDied() {
    if (!isHeroAlive()) return;
    saveTimes(now(), now() + getReviveDelay());
    startAutoUpdate();
    ZBNotification::announce(kReviveManagerNotication, {.phase = Phase::kDied});
}

void heroRevived(bool restoreLife) {
    if (isHeroAlive()) return;
    // Atomic, so that the hero can't be alive without health if the process is killed.
    const AtomicSave atomicSave;
    autoUpdate.cancel();
    saveTimes(kNotDead, kNotDead);
    ZBNotification::announce(kReviveManagerNotication, {.phase = Phase::kRevived});
    if (restoreLife) LifeManager::addLife(kRestoredLife);
}

double getReviveDelay() {
    if (!isHeroAlive())
        return ZBSettings::read<double>(kSettingReviveTime) - ZBSettings::read<double>(kSettingDeathTime);
    return std::min(kMaxReviveDelay, ExperienceManager::getCurrentLevel() * kDelayPerLevel);
}

double timeToRevive() { return isHeroAlive() ? 0 : ZBSettings::read<double>(kSettingReviveTime) - now(); }

}  // namespace ReviveManager
