#include "game/LocalNotifications.h"

#include <fmt/format.h>

#include <cmath>

#include "game/Configs/NotificationsConfig.h"
#include "game/Managers/BlueprintCompletedManager.h"
#include "game/Managers/EnergyManager.h"
#include "game/Managers/ReviveManager.h"

namespace {

constexpr double kWeek = 7 * 24 * 60 * 60;

void remind(const NotifInfo& notification, double secondsFromNow) {
    if (secondsFromNow > 0 && std::isfinite(secondsFromNow))
        ZBLocalNotifications::registerIfEnabled(notification, secondsFromNow);
}

}  // namespace

void reconfigureLocalNotifications() {
    ZBLocalNotifications::unregisterAll();
    remind(kBasicLocalNotification, kWeek);
    remind(kEnergyFullNotification, EnergyManager::timeToFullEnergy());
    remind(kHeroRevivedNotification, ReviveManager::timeToRevive());
    for (const IncompletedCraft& craft : BlueprintCompletedManager::getIncompletedCrafts())
        remind({.alert = fmt::format("{} has finished forging!", craft.name)}, craft.timeToEndForge);
}
