// A bar of a plate, a fill that grows from the left end, and a frame, all named after it.
//
//     add<LoadingBar>(meterBar({.name = "healthmeter", .sheet = "assets/Hud-sheet.png", ..., .length = 79}));
#pragma once

#include <string>

#include "zblibrary/widgets/LoadingBar.h"

struct MeterBarParams {
    std::string name;
    std::string sheet;       // with the frames NAME_bg and NAME_frame
    std::string fillSheet;   // with the frame NAME_fill, two units wide
    std::string maskFolder;  // the folder of NAME_mask.png
    double length = 0;       // of the full fill, in units
    Point position;
};

// Set by percent.
LoadingBar::Params meterBar(const MeterBarParams& bar);
