// An image with a text on it, for example a counter in a corner of the screen.
#pragma once

#include <string>
#include <string_view>
#include <variant>

#include "platform/Optional.h"
#include "zblibrary/style/TiledImage.h"
#include "zblibrary/widgets/StyledText.h"

struct HolderStyle {
    std::variant<ImageParams, TiledImage::Params> background;
    TextStyle text;
    Point offset;  // position of the text's anchor, relative to the centre of the background
    Point anchor{0.5, 0.5};
    double textWidth = 0;
    double textHeight = 0;
    Text::Align align = Text::Align::kLeft;
};

class HolderGroup : public AnchoredGroup {
public:
    struct Params {
        HolderStyle style;
        std::string label;
        Optional<Point> position;  // default: the top right corner of the screen
    };
    explicit HolderGroup(const Params& params);

    void setValue(std::string_view text) { label_->setText(text); }

    Node& background() const { return *background_; }
    StyledText& label() const { return *label_; }

    // Always the box with the first text, so that a longer text doesn't move the group.
    Rect box() const override { return box_; }

private:
    Node* background_;
    StyledText* label_;
    Rect box_;
};
