// A text of several lines at a distance of their own choice. Empty lines don't count, and one that wraps
// pushes the next ones down.
#pragma once

#include <string_view>
#include <vector>

#include "zblibrary/widgets/StyledText.h"

// The maximal runs without a line break.
std::vector<std::string_view> splitStringInLines(std::string_view text);

class LineSpacedText : public AnchoredGroup {
public:
    struct Params {
        StyledText::Params line;  // of every line; its position is where the first one stands in the group
        double lineSpacing = 20;
    };
    explicit LineSpacedText(Params params);

    void setText(std::string_view text);

    // Counted from 0. A line that isn't there yet comes after the last one.
    void setLineText(size_t index, std::string_view text);
    void clearLine(size_t index);

    void setFillColor(const Color& color);  // of the lines there are

    const std::vector<StyledText*>& lines() const { return lines_; }

private:
    void placeLines();

    Params params_;
    std::vector<StyledText*> lines_;
};
