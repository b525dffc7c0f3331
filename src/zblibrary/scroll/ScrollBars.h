// Scroll bars below a map and to its right. The length and position of their sliders show which part of the
// map is visible. Dragging a slider moves the map if `isControlled` returns true.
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
        ImageParams image;
        Point offset;
    };
    struct Style {
        double width = 5;
        Point offset;  // x moves the right bar, y the bottom bar; ignored for a bar with an image
        Color sliderColor{175 / 255.F, 175 / 255.F, 175 / 255.F};
        std::optional<Color> barColor;        // background of bars without an image; default: none
        std::optional<Background> bottomBar;  // default: no image
        std::optional<Background> sideBar;
        ImageParams arrow;  // image on the sliders; rotated by 90° on the bottom slider
        bool fade = true;   // whether the bars fade out after each movement of the map
        // False: after `hide`, the backgrounds of the sliders stay hidden, even after `show`.
        bool showRestoresBackgrounds = false;
    };
    struct Params {
        Style style;
        Rect borders;                   // visible area of the map
        Callback<bool()> isControlled;  // whether dragging a slider moves the map
        Callback<void(Point)> onDrag;   // receives the distance by which the map must move
    };
    explicit ScrollBars(Params params);

    void update(const Rect& map);  // `map`: current bounding box of the whole map

    void hide();
    void show();

private:
    struct Bar {
        Rect rect;
        Node* background = nullptr;
        Group* slider = nullptr;
        Node* sliderShape = nullptr;
        double sliderLength = 0;
        double visibleFraction = 1;  // of the map's width (bottom bar) or height (right bar)
        std::int64_t touchId = 0;    // touch that drags the slider; 0: none
        double fingerPosition = 0;   // last x or y of the finger that drags the slider
    };

    void addBar(Bar& bar, bool isAtSide);
    void setSlider(Bar& bar, bool isAtSide, double visibleFraction, double offsetFraction);
    bool handle(Bar& bar, bool isAtSide, const Touch& touch);
    void fadeInThenOut();

    const Params params_;
    std::array<Bar, 2> bars_;  // the bottom bar and the right bar
    bool isFadedOut_ = false;
    Tween fading_;
    Timer fadeOutTimer_;
};
