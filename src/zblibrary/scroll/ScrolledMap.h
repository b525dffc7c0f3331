// The ground of every map that scrolls: it keeps covering its borders, whoever moves or zooms it, glides on
// after a flick, brings places to the middle, and shows in bars which part of it is seen.
//
// Made for its two kinds: MapScrollGroup and BigMapScrollGroup.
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

// Must stand unmoved in the content while a finger can reach it.
class ScrolledMap : public Group {
public:
    Group& map() const { return *map_; }

    // Around the middle of the borders. A focus move that runs keeps its steps, and so ends beside its place.
    void zoom(double factor);
    void canZoom(bool isEnabled) { zoomEnabled_ = isEnabled; }

    void stopFocusMove(bool cancelled);
    bool isGliding() const { return fling_ && fling_->isMoving; }

    // Without control the map leaves every touch to what lies beneath.
    void enableMapControl() { mapControl_ = true; }
    void disableMapControl();
    virtual void resetMapScrollTouches();

    // A map that was made without bars gets them when they are to be shown.
    void showBars();
    void hideBars();
    void enableBarControl() { barControl_ = true; }  // a dragged slider moves the map
    void disableBarControl() { barControl_ = false; }

    Rect box() const override;

protected:
    using OnFocused = Callback<void(bool cancelled)>;

    struct BaseParams {
        Rect borders;
        Rect extent;
        double minFlingSpeed;  // units a ms; no flick glides on below it
        std::string mask;
        std::optional<Point> maskCenter;
        std::optional<ScrollBars::Style> bars;
        std::unique_ptr<Group> map = std::make_unique<Group>();
    };
    explicit ScrolledMap(BaseParams params);

    struct Finger {
        std::int64_t touchId;
        double time;  // ms; when the map got hold of it
        Point position;
    };

    virtual bool handle(const Touch& touch) = 0;
    virtual double limitScale(double scale) const = 0;
    virtual bool mayMove(Point) { return true; }
    virtual bool mayStopFling() { return true; }
    virtual void didMove() {}
    virtual void advance();  // by a frame

    const Rect& borders() const { return borders_; }
    const Rect& extent() const { return extent_; }
    Rect mapRect() const;  // of all of the map
    double coveringScale() const;
    double fittingScale() const;  // along the map's relatively larger side

    bool isControlled() const { return mapControl_ && !focusMove_; }
    std::vector<Finger>::iterator find(const Touch& touch);
    void captureFinger(const Touch& touch);
    void addFinger(const Touch& touch);  // without the focus
    void removeFinger(std::vector<Finger>::iterator finger);
    void flingFrom(const Finger& finger, const Touch& touch);  // which has just ended
    void stopFling();
    void pinch();

    void startFocusMove(Point delta, OnFocused onFocused);
    void moveBy(Point delta);       // as far as the borders allow
    void placeMap(Point position);  // the same, without asking
    Point withinBorders(Point position) const;

    Group* view_;  // what the mask limits
    Node* touchArea_;
    std::vector<Finger> fingers_;
    bool zoomEnabled_ = true;

private:
    struct Fling {
        Point speed;                     // units a ms
        std::optional<double> lastTime;  // none before its first frame
        bool isMoving = false;           // not at a border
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
    double pinchReference_ = 0;  // squared distance at the last step; 0 before the first one
    std::optional<Fling> fling_;
    std::optional<FocusMove> focusMove_;
    ReentrancyGuard onFocusedGuard_;  // of focus moves
    Subscription wheel_;
    Subscription frames_;
};
