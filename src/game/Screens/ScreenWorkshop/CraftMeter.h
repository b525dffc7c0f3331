// How far a craft has come, and how long it still takes.
#pragma once

#include "zblibrary/widgets/LoadingBar.h"
#include "zblibrary/widgets/StyledText.h"

class CraftMeter : public Group {
public:
    CraftMeter();

    void update(double percent, double timeLeft);  // seconds

private:
    LoadingBar& bar_;
    StyledText& label_;
};
