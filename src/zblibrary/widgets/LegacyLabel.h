// A text with a shadow that suits its colour, as in the maker's first games.
#pragma once

#include <string>

#include "zblibrary/widgets/StyledText.h"

// A bright text casts a dark shadow and hardly shines; with a dark one it is the other way round.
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
        Rect bounds;  // the text stands along its upper edge
    };
    explicit LegacyLabel(const Params& params);
};
