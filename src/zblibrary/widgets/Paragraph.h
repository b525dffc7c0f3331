// A text in lines of at most so many letters, each an object of its own. Text breaks lines by their width.
#pragma once

#include <string>

#include "platform/Text.h"

class Paragraph : public Group {
public:
    struct Params {
        std::string text;
        int width = 40;  // letters in a line; a longer word stands in a line alone
        double size = 16;
        double lineHeight = 1;  // of the size; the first line lies that far below the origin
        std::string font;
        Text::Align align = Text::Align::kLeft;  // which end of the lines, or their middle, lies at x 0
        Color color;
    };
    explicit Paragraph(const Params& params);

    const std::string& text() const { return text_; }  // of all lines, each word followed by a space

private:
    void addLine(const Params& params, const std::string& line);

    std::string text_;
};
