#include "zblibrary/widgets/LegacyLabel.h"

namespace {

StyledText::Params styledText(const LegacyLabel::Params& params) {
    StyledText::Params text{.style = {.font = params.font, .size = params.size, .color = params.textColor},
                            .label = params.text};
    if (params.shadow)
        text.style.shadows = {
            {.offset = {0, params.shadowOffSetY}, .color = LegacyShades(params.textColor).shadow}};
    text.anchor.x = params.align == Text::Align::kLeft ? 0 : params.align == Text::Align::kRight ? 1 : 0.5;
    text.position = {params.bounds.x + text.anchor.x * params.bounds.width, params.bounds.y};
    return text;
}

}  // namespace

LegacyShades::LegacyShades(const Color& text) {
    const bool isBright = (text.r + text.g + text.b) / 3 > 127 / 255.f;
    highlight = {1, 1, 1, (isBright ? 20 : 140) / 255.f};
    shadow = {0, 0, 0, (isBright ? 128 : 20) / 255.f};
}

LegacyLabel::LegacyLabel(const Params& params) : StyledText(styledText(params)) {}
