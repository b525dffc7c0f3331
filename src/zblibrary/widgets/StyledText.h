// A text in a style, with its shadows.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/Node.h"
#include "platform/Text.h"
#include "zblibrary/style/TextStyle.h"

class StyledText : public AnchoredGroup {
public:
    struct Params {
        TextStyle style;
        std::string label;
        Point position;
        Point anchor{0.5, 0.5};
        double width = 0;   // lines wrap there; 0: as wide as the text
        double height = 0;  // of the box; 0: as high as the text
        Text::Align align = Text::Align::kLeft;
        double maxWidth = 0;  // a wider text is drawn smaller; 0: as wide as it is
    };
    explicit StyledText(const Params& params);

    void setText(std::string_view text);
    const std::string& text() const { return main_->text(); }
    double extraLinesHeight() const { return main_->extraLinesHeight(); }  // 0 unless it wraps

    void setFillColor(const Color& color) { main_->tint = color; }
    const Color& fillColor() const { return main_->tint; }
    void setShadowTextColor(const Color& color);

    std::string_view kind() const override { return "text"; }

private:
    void fit();

    std::vector<Text*> shadows_;
    Text* main_;
    double maxWidth_;
};
