// A node that shows a text. Without a tint, it is white, except in some bitmap fonts.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Node.h"
#include "platform/Typeface.h"

class Text : public Node {
public:
    enum class Align { kLeft, kCenter, kRight };

    struct Params {
        std::string text;  // UTF-8
        std::string font;  // a bitmap font, or NAME of assets/Fonts/NAME.ttf; default.ttf if neither exists
        double size = 16;
        double width = 0;   // lines wrap at this width; 0: as wide as the text
        double height = 0;  // height of the bounding box; 0: as high as the text
        Align align = Align::kLeft;
        Point position;
    };
    explicit Text(Params params);

    // Wraps the lines again. The bounding box changes, too, unless `width` and `height` are set.
    void setText(std::string_view text);
    const std::string& text() const { return params_.text; }

    // Returns the height of all lines after the first one, or 0 if the text has only one line.
    double extraLinesHeight() const;

    void draw(Painter& painter) const override;
    Rect box() const override { return {0, 0, size_.width, size_.height}; }
    std::string_view kind() const override { return "text"; }
    std::string_view caption() const override { return params_.text; }

private:
    struct PositionedLetter {
        char32_t letter;
        Point pen;
    };
    struct Line {
        size_t begin, end;  // indices of the letters; `end` is exclusive
        double width;
    };
    void layOut();
    void breakLines();
    double advanceOf(size_t letter, size_t end) const;

    Params params_;
    std::shared_ptr<const Typeface> typeface_;
    std::vector<PositionedLetter> letters_;
    std::vector<Line> lines_;
    Size size_;

    // While the text is being scaled, the pictures of its letters are only stretched. They are drawn again
    // when the scale stops changing or has changed a lot.
    mutable double renderedFontPixels_ = 0;  // font size in pixels for which the letters were drawn
    mutable double lastFontPixels_ = 0;      // font size in pixels in the last frame
};
