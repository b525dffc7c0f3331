#include "zblibrary/life/Popup.h"

#include <utility>

namespace {

constexpr double kFadeTime = 200;  // ms
constexpr double kOpenTime = 300;
constexpr double kCloseTime = 150;
constexpr double kClosedScale = 0.001;
constexpr Color kBackdrop{0, 0, 0, 0.5};

void play(const SoundInfo* sound) {
    if (sound) ZBAudio::playSound(*sound);
}

}  // namespace

void Popup::animateIn(Callback<void()> onDone) {
    tweens.start("fade", Tween::to(*this, {.alpha = 1, .time = kFadeTime}));
    content.scaleTo(kClosedScale);
    tweens.start("scale", Tween::to(content, {.xScale = 1,
                                              .yScale = 1,
                                              .time = kOpenTime,
                                              .easing = Easing::outBack,
                                              .onStop = std::move(onDone)}));
}

void Popup::animateOut(Callback<void()> onDone) {
    tweens.start("scale",
                 Tween::to(content, {.xScale = kClosedScale, .yScale = kClosedScale, .time = kCloseTime}));
    tweens.start("fade", Tween::to(*this, {.alpha = 0, .time = kFadeTime, .onStop = std::move(onDone)}));
}

BoxPopup::BoxPopup(ZBContentStack& stack, Frame frame)
    : Popup(stack),
      box(content.add<BoxGroup>({.style = frame.look.box, .size = frame.size})),
      frame_(std::move(frame)) {
    insert(newBackground({kBackdrop}), 0).keepTouches();
}

void BoxPopup::animateIn(Callback<void()> onDone) {
    Popup::animateIn(std::move(onDone));
    play(frame_.look.openSound);
}

void BoxPopup::dismiss() {
    play(frame_.look.closeSound);
    finish();
}

void BoxPopup::addCloseButton(double inset) {
    const Size size = frame_.size;
    box.add<ButtonWidget>({.style = frame_.look.closeButton,
                           .name = "btClose",
                           .position = {size.width / 2 - inset, inset - size.height / 2},
                           .onRelease = [this] { dismiss(); }});
}

StyledText& BoxPopup::addText(const TextStyle& style, const std::string& label, double middle, double width) {
    return box.add<StyledText>({.style = style,
                                .label = label,
                                .position = {0, middle},
                                .width = width,
                                .align = Text::Align::kCenter});
}
