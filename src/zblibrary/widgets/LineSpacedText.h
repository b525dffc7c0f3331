// A text of several lines with a custom line spacing. `setText` skips empty lines. If a line wraps, the lines
// below it move down.
#pragma once

#include <string_view>
#include <vector>

#include "zblibrary/widgets/StyledText.h"

// Skips empty lines.
std::vector<std::string_view> splitStringInLines(std::string_view text);

class LineSpacedText : public AnchoredGroup {
public:
    struct Params {
        // `label` contains all lines. The other members apply to each line; `position` has no effect.
        StyledText::Params line;
        double lineSpacing = 20;
    };
    explicit LineSpacedText(Params params);

    void setText(std::string_view text);

    // `index` counts from 0. If there is no such line yet, the text is added as a new last line.
    void setLineText(size_t index, std::string_view text);
    void clearLine(size_t index);

    void setFillColor(const Color& color);  // doesn't change lines that are added later

    const std::vector<StyledText*>& lines() const { return lines_; }

private:
    void placeLines();

    Params params_;
    std::vector<StyledText*> lines_;
};
