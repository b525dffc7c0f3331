// A text for older games, with an optional shadow. Use StyledText in new code.
#pragma once

#include <string>

#include "zblibrary/widgets/StyledText.h"

// The colours of an embossed text. A bright text gets a strong shadow and a weak highlight, a dark text the
// opposite.
struct LegacyShades {
    explicit LegacyShades(const Color& text);
    Color highlight;
    Color shadow;
};

class LegacyLabel : public StyledText {
public:
    struct Params {
        std::string text;
        std::string font;
        double size = 20;
        Color textColor;
        bool shadow = false;
        double shadowOffSetY = 1;
        Text::Align align = Text::Align::kCenter;
        Rect bounds;  // x and width: for `align`; y: vertical centre of the text; height: ignored
    };
    explicit LegacyLabel(const Params& params);
};
