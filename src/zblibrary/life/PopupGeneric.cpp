#include "zblibrary/life/PopupGeneric.h"

#include <utility>

namespace {

constexpr double kBetweenButtons = 100;
constexpr double kTitleFromTop = 24;
constexpr double kButtonsFromBottom = 30;

PopupLook lookOf(const PopupGeneric::Params& params) {
    PopupLook look = params.look;
    if (params.noSound) look.openSound = nullptr;
    return look;
}

}  // namespace

PopupGeneric::PopupGeneric(ZBContentStack& stack, Params params)
    : BoxPopup(stack, {.look = lookOf(params), .size = params.size}), params_(std::move(params)) {
    const double bottom = params_.size.height / 2;
    if (!params_.title.empty()) addText(params_.titleStyle, params_.title, kTitleFromTop - bottom);

    double place = -kBetweenButtons * static_cast<double>(params_.buttons.size() - 1) / 2;
    int index = 0;
    for (const Button& button : params_.buttons) {
        ++index;
        box.add<ButtonWidget>({.style = button.style.value_or(params_.look.button),
                               .label = button.label,
                               .position = {place, bottom - kButtonsFromBottom},
                               .onRelease = [this, index] { closeWith(index); }});
        place += kBetweenButtons;
    }
    if (params_.furnish) params_.furnish(box);
}

void PopupGeneric::closeWith(int button) {
    if (std::exchange(isAnswered_, true)) return;  // another finger may still have held a button
    if (params_.look.buttonSound) ZBAudio::playSound(*params_.look.buttonSound);
    finish([callback = params_.callback, button] {
        if (callback) callback(button);
    });
}
