// Shows a level as a row of marks, for example 3 of 5 stars: the first marks are full, the others are empty.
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
        std::vector<Level> levels;  // the two images of each mark
        Point offset;               // distance from each mark to the next
        // Distances from the first to the last mark. If set, they are used instead of the x and y of
        // `offset`.
        std::optional<double> width;
        std::optional<double> height;
        int initialLevel = 1;
        Point position;
    };
    explicit DiscreteIndicator(const Params& params);

    void setLevel(int level);             // number of full marks
    void setFull(int mark, bool isFull);  // `mark` counts from 0; the other marks don't change

private:
    struct Mark {
        Image* empty;
        Image* full;
    };
    std::vector<Mark> marks_;
};
