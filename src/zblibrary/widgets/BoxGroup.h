// A panel: a background inside insets, with a border over it. Its origin is its centre.
#pragma once

#include <optional>

#include "zblibrary/style/Background.h"
#include "zblibrary/widgets/BorderGroup.h"

struct BoxStyle {
    BackgroundStyle background;
    Insets insets;  // of the background
    std::optional<BorderStyle> border;
};

class BoxGroup : public Group {
public:
    struct Params {
        BoxStyle style;
        Point position;
        Size size;  // left out: the visible screen; see panelArea
    };
    explicit BoxGroup(const Params& params);

    Node& background() const { return *background_; }
    BorderGroup* border() const { return border_; }  // null when the style has none

private:
    Node* background_;
    BorderGroup* border_ = nullptr;
};
