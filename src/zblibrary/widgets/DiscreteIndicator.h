// A row of marks of which the first ones are full: a level, or stars.
#pragma once

#include <optional>
#include <vector>

#include "platform/Node.h"
#include "zblibrary/style/Image.h"

class DiscreteIndicator : public Group {
public:
    struct Level {
        ImageParams emptyImage;
        ImageParams fullImage;
    };
    struct Params {
        std::vector<Level> levels;    // one for each mark
        Point offset;                 // from each mark to the next
        std::optional<double> width;  // from the first to the last, in place of that
        std::optional<double> height;
        int initialLevel = 1;
        Point position;
    };
    explicit DiscreteIndicator(const Params& params);

    void setLevel(int level);             // as far as there are marks
    void setFull(int mark, bool isFull);  // that one alone, counted from 0

private:
    struct Mark {
        Image* empty;
        Image* full;
    };
    std::vector<Mark> marks_;
};
