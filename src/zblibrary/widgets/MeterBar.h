// Creates the parameters of a LoadingBar that grows from left to right. The names of its images start with
// the name of the bar, such as healthmeter_bg and healthmeter_fill.
//
//     add<LoadingBar>(meterBar({.name = "healthmeter", .sheet = "assets/Hud-sheet.png", ..., .length = 79}));
#pragma once

#include <string>

#include "zblibrary/widgets/LoadingBar.h"

struct MeterBarParams {
    std::string name;
    std::string sheet;       // has the images NAME_bg and NAME_frame
    std::string fillSheet;   // has the image NAME_fill, which must be two units wide and is stretched
    std::string maskFolder;  // the folder of NAME_mask.png, with a slash at the end
    double length = 0;       // length of the full bar, in units
    Point position;
};

// The value of the LoadingBar is between 0 and 100: `setValue(50)` fills half of it.
LoadingBar::Params meterBar(const MeterBarParams& bar);
