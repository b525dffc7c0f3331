// A panel: a background, and an optional border that is drawn over it. Its origin is its centre.
#pragma once

#include <optional>

#include "zblibrary/style/Background.h"
#include "zblibrary/widgets/BorderGroup.h"

struct BoxStyle {
    BackgroundStyle background;
    Insets insets;  // distances of the background from the edges of the panel
    std::optional<BorderStyle> border;
};

class BoxGroup : public Group {
public:
    struct Params {
        BoxStyle style;
        Point position;
        Size size;  // default: the size of the visible screen; see `panelArea`
    };
    explicit BoxGroup(const Params& params);

    Node& background() const { return *background_; }
    BorderGroup* border() const { return border_; }  // null if the style has no border

private:
    Node* background_;
    BorderGroup* border_ = nullptr;
};
