#include "zblibrary/widgets/StyledText.h"

#include <algorithm>

StyledText::StyledText(const Params& params) : maxWidth_(params.maxWidth) {
    moveTo(params.position);
    anchor = params.anchor;
    const auto addText = [&](const std::string& font, double size, const Color& color, Point offset) {
        Text& text = add<Text>({.text = params.label,
                                .font = font,
                                .size = size,
                                .width = params.width,
                                .height = params.height,
                                .align = params.align});
        text.tint = color;
        text.moveTo(offset);
        return &text;
    };
    const TextStyle& style = params.style;
    for (const TextStyle::Shadow& shadow : style.shadows) {
        shadows_.push_back(addText(shadow.font.empty() ? style.font : shadow.font,
                                   shadow.size > 0 ? shadow.size : style.size, shadow.color, shadow.offset));
        shadows_.back()->toBack();
    }
    main_ = addText(style.font, style.size, style.color, {});
    fit();
}

void StyledText::setText(std::string_view text) {
    for (Text* shadow : shadows_) shadow->setText(text);
    main_->setText(text);
    fit();
}

void StyledText::fit() {
    if (maxWidth_ <= 0) return;
    const double scale = maxWidth_ / std::max(main_->box().width, maxWidth_);
    main_->scaleTo(scale);
    for (Text* shadow : shadows_) shadow->scaleTo(scale);
}

void StyledText::setShadowTextColor(const Color& color) {
    for (Text* shadow : shadows_) shadow->tint = color;
}
