// Bitmap fonts: a text whose font NAME has a NAME.fnt in the resources, or in assets/Fonts/ there, is drawn
// with it, every other one in the system's font.
#pragma once

namespace ZBBitmapText {

// Counts for every text that is made from now on.
void start();
void stop();

}  // namespace ZBBitmapText
