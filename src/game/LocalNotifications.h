// Reminders that the device shows while the game is closed.
#pragma once

// Replaces all scheduled reminders. Called whenever the player leaves the game.
void reconfigureLocalNotifications();
