// A map larger than the screen, under a thumb: it follows one finger, glides on after a flick, and zooms in
// steps while two fingers spread or close.
//
//     auto& scroll = add<MapScrollGroup>({.borders = screen, .extent = grid.extent(), .minZoom = 0.5});
//     scroll.map().add<Picture>(...);
//
// What lies on the map is asked first about each touch. What it leaves unhandled moves the map, be it the
// beginning of a touch or a later move: so a cell that notices that a tap has become a drag just lets go of
// it.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "platform/Listeners.h"
#include "platform/Node.h"

// Must stand unmoved in the content.
class MapScrollGroup : public Group {
public:
    struct Params {
        Rect borders;        // what the map has to cover, in content units
        Rect extent;         // of the map in its own units; what lies on it may reach further
        double minZoom = 0;  // scale of the map; never so small that the borders show
        double maxZoom = 1;  // but never larger than this
    };
    explicit MapScrollGroup(const Params& params);

    Group& map() const { return *map_; }

    void zoom(double factor);  // around the middle of the borders
    void canZoom(bool isEnabled) { zoomEnabled_ = isEnabled; }

    // Brings a point of the map to the middle, as far as the borders allow, while no finger can move it.
    using OnFocused = std::function<void(bool cancelled)>;
    void focusOnPoint(Point point, OnFocused onFocused = {});
    void stopFocusMove(bool cancelled);

    // Without control the map leaves every touch to what lies beneath.
    void enableMapControl() { mapControl_ = true; }
    void disableMapControl();
    void resetMapScrollTouches();

    Rect box() const override { return params_.borders; }

private:
    struct Finger {
        std::int64_t touch;
        double time;  // ms; when the map got hold of it
        Point place;
    };
    struct Fling {
        Point speed;                     // units a ms
        std::optional<double> lastTime;  // none before its first frame
    };
    struct FocusMove {
        Point step;
        int stepsLeft;
        OnFocused onFocused;
    };

    bool handle(const Touch& touch);
    void pinch();
    void advance();
    void glide();

    void moveMap(Point place);  // as near as the borders allow
    double limitScale(double scale) const;

    const Params params_;
    Node* beneath_;
    Group* map_;
    bool mapControl_ = true;
    bool zoomEnabled_ = true;

    std::vector<Finger> fingers_;
    Point pending_;              // what the fingers have moved since the last frame
    double pinchReference_ = 0;  // squared distance at the last step, also of an earlier pinch
    std::optional<Fling> fling_;
    std::optional<FocusMove> focusMove_;
    Subscription frames_;
};
