#include "zblibrary/screens/PopupGeneric.h"

#include <algorithm>
#include <utility>

namespace {

constexpr double kButtonSpacing = 100;
constexpr double kTitleFromTop = 24, kTitleInset = 10;
constexpr double kButtonsFromBottom = 30;

PopupStyle styleOf(const PopupGeneric::Params& params) {
    PopupStyle style = params.style;
    if (params.noSound) style.openSound = nullptr;
    return style;
}

Size sizeOf(const PopupGeneric::Params& params) {
    const double buttons = kButtonSpacing * static_cast<double>(params.buttons.size());
    return {std::max(params.size.width, buttons), params.size.height};
}

}  // namespace

PopupGeneric::PopupGeneric(ZBContentStack& stack, Params params)
    : BoxPopup(stack, {.style = styleOf(params), .size = sizeOf(params)}), params_(std::move(params)) {
    const double bottom = params_.size.height / 2;
    if (!params_.title.empty())
        panel.add<StyledText>({.style = params_.titleStyle,
                               .label = params_.title,
                               .position = {0, kTitleFromTop - bottom},
                               .maxWidth = sizeOf(params_).width - 2 * kTitleInset});

    double buttonX = -kButtonSpacing * static_cast<double>(params_.buttons.size() - 1) / 2;
    int index = 0;
    for (const Button& button : params_.buttons) {
        ++index;
        panel.add<ButtonWidget>({.style = button.style.value_or(params_.style.button),
                                 .label = button.label,
                                 .position = {buttonX, bottom - kButtonsFromBottom},
                                 .onRelease = [this, index] { closeWith(index); }});
        buttonX += kButtonSpacing;
    }
    params_.addContent(panel);
}

void PopupGeneric::closeWith(int button) {
    if (params_.style.buttonSound) ZBAudio::playSound(*params_.style.buttonSound);
    finish([callback = params_.callback, button] { callback(button); });
}
