#include "game/Widgets/TouchAreas.h"

#include "platform/Screen.h"
#include "platform/Shape.h"

TouchAreas::TouchAreas(const Params& params) {
    const auto addSheet = [this](Point center, Size size, std::function<bool(const Touch&)> listener) {
        auto& sheet = add<Rectangle>({.size = size});
        sheet.moveTo(center);
        sheet.visible = false;
        sheet.takesTouchesUnseen = true;
        sheet.onTouch = std::move(listener);
    };
    const Rect& screen = Screen::geometry().visible;
    addSheet(screen.center(), {screen.width, screen.height},
             [this](const Touch& touch) { return !passing_.contains(touch.id); });
    for (const Area& area : params.areas) {
        addSheet(
            area.center, area.size, area.touchListener ? area.touchListener : [this](const Touch& touch) {
                passing_.insert(touch.id);
                return false;
            });
    }
}
