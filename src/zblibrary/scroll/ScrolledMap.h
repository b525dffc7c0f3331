// Base class of MapScrollGroup and BigMapScrollGroup: a map that can be dragged and zoomed. The map always
// covers the area inside its borders, unless it is too small. It glides after a flick, can scroll to a point,
// and can have scroll bars.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/scroll/ScrollBars.h"

// While the map can be touched, this group and its parents must be at the origin, without scale or rotation.
// The reason is that the borders and the touches are in coordinates of the whole screen (content units).
class ScrolledMap : public Group {
public:
    Group& map() const { return *map_; }

    // Zooms around the centre of the visible area. Don't zoom while `focusOnPoint` is scrolling the map: the
    // map would stop at the wrong point, because the remaining distance isn't adapted to the new scale.
    void zoom(double factor);
    // Whether the player can zoom by fingers and the mouse wheel. `zoom` always works.
    void canZoom(bool isEnabled) { zoomEnabled_ = isEnabled; }

    void stopFocusMove(bool cancelled);
    bool isGliding() const { return fling_ && fling_->isMoving; }

    // While control is disabled, the map ignores touches, and the nodes behind it receive them.
    void enableMapControl() { mapControl_ = true; }
    void disableMapControl();
    virtual void resetMapScrollTouches();

    // If the map has no bars yet, `showBars` creates them.
    void showBars();
    void hideBars();
    void enableBarControl() { barControl_ = true; }  // lets the player move the map by the sliders
    void disableBarControl() { barControl_ = false; }

    Rect box() const override;

protected:
    using OnFocused = Callback<void(bool cancelled)>;

    struct BaseParams {
        Rect borders;
        Rect extent;
        double minFlingSpeed;  // units per ms; the map stops gliding below this speed
        std::string mask;
        std::optional<Point> maskCenter;
        std::optional<ScrollBars::Style> bars;
        std::unique_ptr<Group> map = std::make_unique<Group>();
    };
    explicit ScrolledMap(BaseParams params);

    struct Finger {
        std::int64_t touchId;
        double time;  // ms; when the map started to handle this touch
        Point position;
        Point glideStart;  // the speed of the glide is measured from here to the end of the touch
    };

    virtual bool handle(const Touch& touch) = 0;
    virtual double limitScale(double scale) const = 0;
    virtual bool mayMove(Point) { return true; }
    virtual bool mayStopFling() { return true; }
    virtual void didMove() {}
    virtual void advance();  // called in each frame

    const Rect& borders() const { return borders_; }
    const Rect& extent() const { return extent_; }
    Rect mapRect() const;  // current bounding box of the whole map, in content units (see Screen.h)
    double coveringScale() const;
    double fittingScale() const;  // largest scale at which the whole map fits into the borders

    bool isControlled() const { return mapControl_ && !focusMove_; }
    std::vector<Finger>::iterator find(const Touch& touch);
    void captureFinger(const Touch& touch);
    void addFinger(const Touch& touch);  // unlike `captureFinger`, doesn't take the touch from other nodes
    void removeFinger(std::vector<Finger>::iterator finger);
    void flingFrom(const Finger& finger, const Touch& touch);  // starts to glide; `touch` has just ended
    void stopFling();
    void pinch();

    void startFocusMove(Point delta, OnFocused onFocused);
    void moveBy(Point delta);       // as far as the borders allow; does nothing if `mayMove` returns false
    void placeMap(Point position);  // as far as the borders allow; doesn't call `mayMove`
    Point withinBorders(Point position) const;

    Group* view_;  // contains the map; clipped by `BaseParams::mask`
    Node* touchArea_;
    std::vector<Finger> fingers_;
    bool zoomEnabled_ = true;

private:
    struct Fling {
        Point speed;                     // units per ms
        std::optional<double> lastTime;  // ms; time of the last gliding frame; nullopt before the first one
        bool isMoving = false;           // whether the last frame moved the map; false at a border
    };
    struct FocusMove {
        Point delta;
        double startTime;
        double progress;  // 0 to 1
        OnFocused onFocused;
    };

    void addBars(const ScrollBars::Style& style);
    void glide();

    const Rect borders_;
    const Rect extent_;
    const double minFlingSpeed_;
    Group* map_;
    ScrollBars* bars_ = nullptr;
    bool mapControl_ = true;
    bool barControl_ = false;
    double ignoredUntil_ = 0;  // ms; time of the last frame in which the map ignored touches
    // Squared distance of the two fingers at the start of the pinch, then at the last zoom step. 0: no pinch.
    double pinchReference_ = 0;
    std::optional<Fling> fling_;
    std::optional<FocusMove> focusMove_;
    ReentrancyGuard onFocusedGuard_;
    Subscription wheel_;
    Subscription frameSubscription_;
};
