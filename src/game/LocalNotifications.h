// Reminders that the device shows while the game is closed.
#pragma once

// Schedules all reminders again, based on the current state of the game.
void reconfigureLocalNotifications();
