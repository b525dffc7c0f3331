// Vibrates the device if the player's setting allows it.
#pragma once

// Phones provide this plug-in under the name "vibration"; see NativePlugin.h.
class VibrationPlugin {
public:
    virtual ~VibrationPlugin() = default;
    virtual void vibrate() = 0;
};

namespace ZBVibrate {

bool getEnabled();                                  // default: true
void setEnabled(bool enabled, bool force = false);  // `force` saves the setting even if it hasn't changed
void vibrate();

}  // namespace ZBVibrate
