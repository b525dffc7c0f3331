// A map larger than the screen, under a thumb: it follows one finger, glides on after a flick, gives a little
// at its borders, and zooms between two fingers.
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
    void canZoom(bool isEnabled);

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
        Point place;
    };
    // How the fingers took hold of the map. It is placed from here, so that it stays exactly under them.
    struct Grip {
        double time;    // ms
        Point middle;   // of the fingers
        double spread;  // between the first two, 0 when there is one
        Point place;    // of the map, and its scale
        double scale;
    };
    struct FocusMove {
        Point step;
        int stepsLeft;
        OnFocused onFocused;
    };

    bool handle(const Touch& touch);
    void takeHold();
    void follow();
    void glide(double ms);
    void advance();

    double limitScale(double scale) const;
    Rect room() const;  // for the place of the map
    Point withinBorders(Point place) const;
    bool isMoving() const;

    const Params params_;
    Node* beneath_;
    Group* map_;
    bool mapControl_ = true;
    bool zoomEnabled_ = true;

    std::vector<Finger> fingers_;
    Grip grip_{};
    Point speed_;  // units a ms, without a finger
    std::optional<FocusMove> focusMove_;
    double lastTime_;
    Subscription frames_;
};
