// A sign: a picture with a text over it.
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
    Point offset;  // of the text's anchor from the middle of the picture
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
        Optional<Point> position;  // left out: the screen's upper right corner
    };
    explicit HolderGroup(const Params& params);

    void setValue(std::string_view text) { label_->setText(text); }

    Node& background() const { return *background_; }
    StyledText& label() const { return *label_; }

    Rect box() const override { return box_; }  // with the first text: the sign stands still whatever comes

private:
    Node* background_;
    StyledText* label_;
    Rect box_;
};
