// The bars of the HUD: a plate, a fill that grows from the left end, and a frame, all named after the bar.
#pragma once

#include <string>

#include "zblibrary/widgets/LoadingBar.h"

// Set by percent. `length` is that of the full fill, in units.
LoadingBar::Params meterBar(const std::string& name, double length, Point position = {});
