// An icon with a count such as "2/5": how many things were found, and how many exist. Adds a check mark when
// all are found.
#pragma once

#include "zblibrary/widgets/StyledText.h"

class FoundCount : public Group {
public:
    struct Params {
        const char* icon;
        const TextStyle& style;
        Point countPosition;  // left end of the text, relative to the center of the icon
        double gap;           // from the right end of the text to the center of the check mark
        double tickScale = 1;
    };
    explicit FoundCount(const Params& params);

    void show(int found, int total);

private:
    const double gap_, tickScale_;
    StyledText& count_;
    Node* tick_ = nullptr;
};
