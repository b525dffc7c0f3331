#include "game/Widgets/AlertIcon.h"

#include "game/Configs/Sheets.h"
#include "zblibrary/motion/UtilsTransitions.h"

AlertIcon::AlertIcon(const Params& params)
    : Image({.image = Sheets::workShopImageSheet, .frame = "icon_notification"}), pace_(params.pace) {
    moveTo(params.position);
    visible = false;
}

void AlertIcon::show(bool isWanted) {
    if (isWanted == (visible && !isLeaving_)) return;
    isLeaving_ = !isWanted;
    if (isWanted) {
        visible = true;
        scaleTo(1);
        return UtilsTransitions::scaleLoop(
            tweens_, *this, "scale", {.time = pace_, .xScale = 1.2, .yScale = 1.2, .loops = Tween::kForever});
    }
    UtilsTransitions::scaleLoop(
        tweens_, *this, "scale",
        {.time = pace_, .xScale = 0.001, .yScale = 0.001, .onComplete = [this] { visible = false; }});
}
