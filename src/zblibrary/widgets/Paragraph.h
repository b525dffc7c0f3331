// A text that wraps after a number of characters. Each line is a Text of its own. To wrap at a width in
// units, use Text.
#pragma once

#include <string>

#include "platform/Text.h"

class Paragraph : public Group {
public:
    struct Params {
        std::string text;
        int width = 40;  // maximum number of characters per line; a longer word gets a line of its own
        double size = 16;
        // Lines are `lineHeight * size` apart. The centre of the first line is equally far below the origin.
        double lineHeight = 1;
        std::string font;
        Text::Align align = Text::Align::kLeft;  // kLeft: the lines start at x = 0; kRight: they end there
        Color color;
    };
    explicit Paragraph(const Params& params);

    const std::string& text() const { return text_; }  // the text of all lines, with a space after each word

private:
    void addLine(const Params& params, const std::string& line);

    std::string text_;
};
