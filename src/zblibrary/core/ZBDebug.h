// What a frame costs, in a corner of the screen.
#pragma once

#include <string_view>

namespace ZBDebug {

// The frame rate with its lowest value of late, and the memory of pictures and program. The words place it:
// "left", "right", "bottom". A second call does nothing.
void showFPS(std::string_view edge, std::string_view otherEdge = {});

}  // namespace ZBDebug
