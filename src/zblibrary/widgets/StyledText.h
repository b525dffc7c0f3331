// A text with a font, a colour and optional shadows.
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
        double width = 0;   // lines wrap at this width; 0: no wrapping
        double height = 0;  // height of the text box; 0: as high as the text
        Text::Align align = Text::Align::kLeft;
        double maxWidth = 0;  // a wider text is scaled down; 0: no limit
    };
    explicit StyledText(const Params& params);

    void setText(std::string_view text);
    const std::string& text() const { return main_->text(); }

    // Returns the height of all lines after the first one, or 0 if the text has only one line.
    double extraLinesHeight() const { return main_->extraLinesHeight(); }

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
