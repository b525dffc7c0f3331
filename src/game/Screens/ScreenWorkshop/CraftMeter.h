// The progress and the remaining time of a craft in the forge.
#pragma once

#include "zblibrary/widgets/LoadingBar.h"
#include "zblibrary/widgets/StyledText.h"

class CraftMeter : public Group {
public:
    CraftMeter();

    void update(double percent, double timeLeft);  // `timeLeft` in seconds

private:
    LoadingBar& bar_;
    StyledText& label_;
};
