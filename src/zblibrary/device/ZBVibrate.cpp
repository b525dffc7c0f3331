#include "zblibrary/device/ZBVibrate.h"

#include "platform/Journal.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {
constexpr auto kVibrateEnabled = "kZBVibrateEnabled";
}

bool ZBVibrate::getEnabled() { return ZBSettings::isOn(kVibrateEnabled); }

void ZBVibrate::setEnabled(bool enabled, bool force) {
    if (enabled != getEnabled() || force) ZBSettings::write(kVibrateEnabled, enabled);
}

void ZBVibrate::vibrate() {
    if (!getEnabled()) return;
    Journal::note("vibration");
    if (auto* const plugin = NativePlugin<VibrationPlugin>::tryFind("vibration")) plugin->vibrate();
}
