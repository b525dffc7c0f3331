#include "zblibrary/screens/ZBDefaultContent.h"

#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Text.h"

ZBDefaultContent::ZBDefaultContent(ZBContentStack& stack) : ZBContent(stack) {
    const Point center = Screen::geometry().visible.center();
    add<Rectangle>({.size = {100, 100}, .fill = Color{0.75f, 0.25f, 1, 0.75f}}).moveTo(center);
    add<Text>({.text = "ContentStack\nDefault Content",
               .font = "Helvetica",
               .size = 10,
               .width = 100,
               .align = Text::Align::kCenter})
        .moveTo(center);
    onTouch = [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) finish();
        return true;
    };
}
