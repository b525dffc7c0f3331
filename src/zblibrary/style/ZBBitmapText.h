// Bitmap fonts: a text whose font NAME has a NAME.fnt in the resources, or in assets/Fonts/ there, is drawn
// with it, every other one in the system's font.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace ZBBitmapText {

// In the pixels of a font's pictures.
struct Spacing {
    double charSpacing = 0;            // more from each letter to the next
    std::optional<double> spaceWidth;  // of a blank; left out: as the font has it
};
using Spacings = std::map<std::string, Spacing>;  // by the names of the fonts

// Counts for every text that is made from now on.
void start(Spacings spacings = {});
void stop();

}  // namespace ZBBitmapText
