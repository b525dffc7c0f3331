#include "game/Popups/Popup.h"

#include <utility>

#include "platform/Screen.h"

namespace {

constexpr double kFadeTime = 200;  // ms
constexpr double kOpenTime = 300;
constexpr double kCloseTime = 150;
constexpr double kClosedScale = 0.001;
constexpr Color kBackdrop{0, 0, 0, 0.5};

}  // namespace

void Popup::open(std::function<void()> onDone) {
    tweens.start("fade", Tween::to(*this, {.alpha = 1, .time = kFadeTime}));
    content.scaleTo(kClosedScale);
    tweens.start("scale", Tween::to(content, {.xScale = 1,
                                              .yScale = 1,
                                              .time = kOpenTime,
                                              .easing = Easing::outBack,
                                              .onStop = std::move(onDone)}));
}

void Popup::close(std::function<void()> onDone) {
    tweens.start("scale",
                 Tween::to(content, {.xScale = kClosedScale, .yScale = kClosedScale, .time = kCloseTime}));
    tweens.start("fade", Tween::to(*this, {.alpha = 0, .time = kFadeTime, .onStop = std::move(onDone)}));
}

BoxPopup::BoxPopup(ZBContentStack& stack, const Frame& frame)
    : Popup(stack, Screen::geometry().visible.center()),
      box(content.add<BoxGroup>({.style = frame.style, .size = frame.size})),
      sound_(frame.sound) {
    Node& backdrop = insert(newBackground({kBackdrop}), 0);
    backdrop.moveTo(content.position());
    backdrop.keepTouches();
}

void BoxPopup::onStart() {
    Popup::onStart();
    if (sound_) ZBAudio::playSound(*sound_);
}

StyledText& BoxPopup::addText(const TextStyle& style, const std::string& label, double middle, double width) {
    return box.add<StyledText>({.style = style,
                                .label = label,
                                .position = {0, middle},
                                .width = width,
                                .align = Text::Align::kCenter});
}
