// Vibration, behind a switch of the player's.
#pragma once

namespace ZBVibrate {

bool getEnabled();                                  // on until somebody has switched it off
void setEnabled(bool enabled, bool force = false);  // `force` writes it down although nothing has changed
void vibrate();

}  // namespace ZBVibrate
