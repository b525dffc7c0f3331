// What calls the player back while the game is closed.
#pragma once

// Plans all reminders anew, from how things stand now.
void reconfigureLocalNotifications();
