// Revives a dead hero after some time, also while the game is closed. It takes longer at higher player
// levels, up to 5 minutes.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct ReviveNotificationInfo {
    enum class Phase {
        kDied,
        kUpdate,  // sent every second until the hero revives
        kRevived,
    };
    Phase phase;
    // Only set for kUpdate: times of the wall clock, in whole seconds.
    double deathTime = -1;
    double reviveTime = -1;
    double currentTime = -1;
};
inline const Notification<ReviveNotificationInfo> kReviveManagerNotication{"kReviveManagerNotication"};

namespace ReviveManager {

// If the hero is dead, starts to wait for the revival. If the revive time has passed while the game was
// closed, revives the hero at once.
void start();
void stop();

bool isHeroAlive();

void heroDied();
void heroRevived(bool restoreLife);

// Returns the seconds from the hero's death to the revival. They depend on the player's level, but don't
// change any more while the hero is dead.
double getReviveDelay();
double timeToRevive();  // seconds; 0 if the hero is alive

}  // namespace ReviveManager
