#include "zblibrary/device/ZBVibrate.h"

#include "platform/Vibration.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {
constexpr auto kEnabled = "kZBVibrateEnabled";
}

bool ZBVibrate::getEnabled() {
    const Json& byDefault = ZBSettings::defaultFor(kEnabled);
    return ZBSettings::read(kEnabled, !byDefault.is_boolean() || byDefault.get<bool>());
}

void ZBVibrate::setEnabled(bool enabled, bool force) {
    if (enabled != getEnabled() || force) ZBSettings::write(kEnabled, enabled);
}

void ZBVibrate::vibrate() {
    if (getEnabled()) vibrateDevice();
}
