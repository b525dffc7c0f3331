// How many things of a kind are found, of how many, beside its icon; with a tick once they are all there.
#pragma once

#include "zblibrary/widgets/StyledText.h"

class FoundCount : public Group {
public:
    // Units from the middle of the icon, which stands at the origin.
    struct Params {
        const char* icon;
        const TextStyle& style;
        Point countPosition;  // its left end
        double gap;           // from the count to the middle of the tick
        double tickScale = 1;
    };
    explicit FoundCount(const Params& params);

    void show(int found, int total);

private:
    const double gap_, tickScale_;
    StyledText& count_;
    Node* tick_ = nullptr;
};
