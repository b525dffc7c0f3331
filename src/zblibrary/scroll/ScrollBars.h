// Shows below and right of a map which part of it is in view: a slider on each side, as long as its share.
// Whoever drags a slider moves the map.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/style/Image.h"

class ScrollBars : public Group {
public:
    struct Background {
        ImageParams image;  // with its size
        Point offset;
    };
    struct Style {
        double width = 5;
        Point offset;  // of the bar at the side to the right, of the one below down
        Color sliderColor{175 / 255.F, 175 / 255.F, 175 / 255.F};
        std::optional<Color> barColor;  // left out: sliders alone
        std::optional<Background> bottomBar;
        std::optional<Background> sideBar;
        ImageParams arrow;  // on the slider at the side; the other one is turned by 90 degrees
        bool fade = true;   // when the map has come to rest
        bool showRestoresBackgrounds = false;  // when bars that were hidden are shown again
    };
    struct Params {
        Style style;
        Rect borders;                   // of the map
        Callback<bool()> isControlled;  // by fingers
        Callback<void(Point)> onDrag;   // how far the map has to go
    };
    explicit ScrollBars(Params params);

    void update(const Rect& map);  // where all of it lies now

    void hide();
    void show();

private:
    struct Bar {
        Rect rect;
        Node* background = nullptr;
        Group* slider = nullptr;
        Node* sliderShape = nullptr;
        double sliderLength = 0;     // of the slider
        double visibleFraction = 1;  // of the map that is in view
        std::int64_t touchId = 0;    // that drags the slider
        double fingerPosition = 0;   // where it was
    };

    void addBar(Bar& bar, bool isAtSide);
    void setSlider(Bar& bar, bool isAtSide, double visibleFraction, double offsetFraction);
    bool handle(Bar& bar, bool isAtSide, const Touch& touch);
    void fadeInThenOut();

    const Params params_;
    std::array<Bar, 2> bars_;  // below and at the side
    bool isFadedOut_ = false;
    Tween fading_;
    Timer fadeOutTimer_;
};
