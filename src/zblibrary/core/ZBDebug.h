// Shows performance data above the game, for debugging.
#pragma once

#include <string_view>

namespace ZBDebug {

// Shows the frame rate, its minimum over the last 30 frames, and the memory of the textures and the process.
// "left", "right" and "bottom" set the position; default: top centre. Only one overlay can be open: a second
// call does nothing.
void showFPS(std::string_view edge, std::string_view otherEdge = {});

}  // namespace ZBDebug
