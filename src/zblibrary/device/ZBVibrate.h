// Vibration, behind a switch of the player's.
#pragma once

// Provided by a phone as "vibration"; see NativePlugin.h.
class VibrationPlugin {
public:
    virtual ~VibrationPlugin() = default;
    virtual void vibrate() = 0;
};

namespace ZBVibrate {

bool getEnabled();                                  // on until somebody has switched it off
void setEnabled(bool enabled, bool force = false);  // `force` writes it down although nothing has changed
void vibrate();

}  // namespace ZBVibrate
