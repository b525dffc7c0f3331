// The progress and the remaining time of an item that is being forged.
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
