#include "game/LocalNotifications.h"

#include <fmt/format.h>

#include <cmath>

#include "game/Configs/LocalNotificationsConfig.h"
#include "game/Forge/BlueprintCompletedManager.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ReviveManager.h"

namespace {

constexpr double kWeek = 7 * 24 * 60 * 60;

void schedule(const NotifInfo& notification, double secondsFromNow) {
    if (secondsFromNow > 0 && std::isfinite(secondsFromNow))
        ZBLocalNotifications::registerIfEnabled(notification, secondsFromNow);
}

}  // namespace

void reconfigureLocalNotifications() {
    ZBLocalNotifications::unregisterAll();
    schedule(kBasicLocalNotification, kWeek);
    schedule(kEnergyFullNotification, EnergyManager::timeToFullEnergy());
    schedule(kHeroRevivedNotification, ReviveManager::timeToRevive());
    for (const IncompletedCraft& craft : BlueprintCompletedManager::getIncompletedCrafts())
        schedule({.alert = fmt::format("{} has finished forging!", craft.name)}, craft.timeToEndForge);
}
