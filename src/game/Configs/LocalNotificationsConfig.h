// Reminders with a fixed text that the device shows while the game is closed.
#pragma once

#include "zblibrary/device/ZBLocalNotifications.h"

inline const NotifInfo kBasicLocalNotification{.alert = "Come and play Rubblewick!"};
inline const NotifInfo kEnergyFullNotification{.alert = "Your energy is full, come and explore!"};
inline const NotifInfo kHeroRevivedNotification{.alert = "Diru has revived! Take revenge on that monster!"};
