#include "game/Widgets/AlertIcon.h"

#include "game/Configs/Sheets.h"
#include "zblibrary/motion/UtilsTransitions.h"

AlertIcon::AlertIcon(const Params& params)
    : Image({.image = Sheets::workShopImageSheet, .frame = "icon_notification"}),
      pulseTime_(params.pulseTime) {
    moveTo(params.position);
    visible = false;
}

void AlertIcon::setShown(bool isShown) {
    if (isShown == (visible && !isHiding_)) return;
    isHiding_ = !isShown;
    if (isShown) {
        visible = true;
        scaleTo(1);
        return UtilsTransitions::scaleLoop(
            tweens_, *this, "scale",
            {.time = pulseTime_, .xScale = 1.2, .yScale = 1.2, .loops = Tween::kForever});
    }
    UtilsTransitions::scaleLoop(
        tweens_, *this, "scale",
        {.time = pulseTime_, .xScale = 0.001, .yScale = 0.001, .onComplete = [this] { visible = false; }});
}
