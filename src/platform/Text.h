// A text on the screen, white until it is tinted.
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
        std::string font;  // assets/Fonts/NAME.ttf or NAME.fnt; an unknown name gives the system's own
        double size = 16;
        double width = 0;   // lines wrap there; 0: as wide as the text
        double height = 0;  // of the box; 0: as high as the text
        Align align = Align::kLeft;
        Point position;
    };
    explicit Text(Params params);

    // Keeps everything else: anchor, scale and colour too.
    void setText(std::string_view text);
    const std::string& text() const { return params_.text; }

    // What its rows take below the first one: 0 unless it wraps.
    double wrappedHeight() const;

    void draw(Painter& painter) const override;
    Rect box() const override { return {0, 0, size_.width, size_.height}; }
    std::string_view kind() const override { return "text"; }
    std::string_view caption() const override { return params_.text; }

private:
    struct Placed {
        char32_t letter;
        Point pen;
    };
    struct Line {
        size_t begin, end;  // of its letters
        double width;
    };
    void layOut();
    void breakLines();
    double advanceOf(size_t letter, size_t end) const;

    Params params_;
    std::shared_ptr<const Typeface> typeface_;
    std::vector<Placed> letters_;
    std::vector<Line> lines_;
    Size size_;

    // Letters are drawn anew for a scale that stays, not for each step of a movement.
    mutable double drawnFor_ = 0;  // font size in pixels
    mutable double lastSeen_ = 0;
};
