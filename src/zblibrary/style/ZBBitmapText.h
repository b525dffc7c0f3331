// Bitmap fonts. A text with the font NAME uses the resource NAME.fnt or, if it doesn't exist,
// assets/Fonts/NAME.fnt. If this file is missing or damaged, the text uses NAME.ttf or the default font.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace ZBBitmapText {

// Changes the spacing of a font. The values are in pixels of the font's images.
struct Spacing {
    double charSpacing = 0;            // additional space between letters
    std::optional<double> spaceWidth;  // width of the space character; default: from the font
};
using Spacings = std::map<std::string, Spacing>;  // by font name

// Texts that are created after this call can use bitmap fonts. Older texts don't change.
void start(Spacings spacings = {});
void stop();

}  // namespace ZBBitmapText
