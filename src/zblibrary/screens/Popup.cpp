#include "zblibrary/screens/Popup.h"

#include <utility>

namespace {

constexpr double kFadeTime = 200;  // ms, like the two times below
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

BoxPopup::BoxPopup(ZBContentStack& stack, BoxParams params)
    : Popup(stack),
      panel(content.add<BoxGroup>({.style = params.style.box, .size = params.size})),
      boxParams_(std::move(params)) {
    insert(newBackground({kBackdrop}), 0).blockTouches();
}

void BoxPopup::animateIn(Callback<void()> onDone) {
    Popup::animateIn(std::move(onDone));
    play(boxParams_.style.openSound);
}

void BoxPopup::dismiss() {
    play(boxParams_.style.closeSound);
    finish();
}

void BoxPopup::addCloseButton(double inset) {
    const Size size = boxParams_.size;
    panel.add<ButtonWidget>({.style = boxParams_.style.closeButton,
                             .name = "btClose",
                             .position = {size.width / 2 - inset, inset - size.height / 2},
                             .onRelease = [this] { dismiss(); }});
}

StyledText& BoxPopup::addText(const TextStyle& style, const std::string& label, double centerY,
                              double width) {
    return panel.add<StyledText>({.style = style,
                                  .label = label,
                                  .position = {0, centerY},
                                  .width = width,
                                  .align = Text::Align::kCenter});
}
