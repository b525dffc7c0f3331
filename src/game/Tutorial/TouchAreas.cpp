#include "game/Tutorial/TouchAreas.h"

#include "platform/Screen.h"
#include "platform/TouchArea.h"

TouchAreas::TouchAreas(const Params& params) {
    add<TouchArea>(Screen::geometry().visible).onTouch = [this](const Touch& touch) {
        return !passing_.contains(touch.id);
    };
    for (const auto& [center, size, touchListener] : params.areas) {
        auto& area = add<TouchArea>(
            Rect{center.x - size.width / 2, center.y - size.height / 2, size.width, size.height});
        area.onTouch = touchListener ? touchListener : [this](const Touch& touch) {
            passing_.insert(touch.id);
            return false;
        };
    }
}
