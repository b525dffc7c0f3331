// Vibrates the device if the player's setting allows it.
#pragma once

// Native plug-in "vibration"; see NativePlugin.h.
class VibrationPlugin {
public:
    virtual ~VibrationPlugin() = default;
    virtual void vibrate() = 0;
};

namespace ZBVibrate {

bool getEnabled();  // default: true
// Saves the setting if it changes. `force` also saves an unchanged setting, for example the default.
void setEnabled(bool enabled, bool force = false);
void vibrate();

}  // namespace ZBVibrate
