#include "game/Popups/PopupGeneric.h"

#include <utility>

#include "zblibrary/widgets/ButtonWidget.h"

namespace {

constexpr double kBetweenButtons = 100;
constexpr double kTitleFromTop = 22 + textYOffset;
constexpr double kButtonsFromBottom = 30;

}  // namespace

PopupGeneric::PopupGeneric(ZBContentStack& stack, Params params)
    : BoxPopup(stack, {.style = GeneralStylesheet::box::SquareEdgedBox,
                       .size = params.size,
                       .sound = params.noSound ? nullptr : &kSFXPopupPop}),
      callback_(std::move(params.callback)),
      backButtonIndex_(params.backButtonIndex) {
    const double bottom = params.size.height / 2;
    if (!params.title.empty()) addText(params.titleStyle, params.title, kTitleFromTop - bottom);

    double place = -kBetweenButtons * static_cast<double>(params.buttons.size() - 1) / 2;
    int index = 0;
    for (const Button& button : params.buttons) {
        ++index;
        box.add<ButtonWidget>({.style = button.style,
                               .label = button.label,
                               .position = {place, bottom - kButtonsFromBottom},
                               .onRelease = [this, index] { closeWith(index); }});
        place += kBetweenButtons;
    }
    if (params.furnish) params.furnish(box);
}

void PopupGeneric::closeWith(int button) {
    ZBAudio::playSound(kSFXButtonGeneric);
    finish([callback = callback_, button] {
        if (callback) callback(button);
    });
}
