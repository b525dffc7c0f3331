// A map that is larger than the screen. One finger drags it, and after a flick it glides. Two fingers or the
// mouse wheel change its scale in steps, but only while the game accepts several touches.
//
//     multitouch_ = Touches::requestMultitouch();
//     auto& scroll = add<MapScrollGroup>({.borders = screen, .extent = grid.extent(), .minZoom = 0.5});
//     scroll.map().add<Picture>(...);
//
// By default, a finger moves the map only if no node on the map handles the touch. To detect taps on a node,
// use MapTaps: when a tap becomes a drag, MapTaps leaves the touch to the map.
#pragma once

#include "zblibrary/scroll/ScrolledMap.h"

class MapScrollGroup : public ScrolledMap {
public:
    struct Params {
        Rect borders;                   // area that the map should fill; content units (see Screen.h)
        Rect extent;                    // area of the map, in its local coordinates; nodes can be outside
        double minZoom = 0;             // smallest scale, unless a larger one is needed to fill the borders
        std::optional<double> maxZoom;  // largest scale, even if the borders aren't filled; default: no limit
        bool limitByLargerSide = false;  // allows zooming out until the whole map fits into the borders

        std::string mask;                       // image that limits the visible area of the map
        std::optional<Point> maskCenter;        // position on the screen; default: the centre of `borders`
        std::optional<ScrollBars::Style> bars;  // default: no bars until `showBars` is called

        // Set this to true if the nodes on the map handle all touches, but the player should still be able to
        // move the map. One finger then moves the map and also reaches the nodes. A node only receives the
        // whole touch if it takes the focus (`Touches::setFocus`). Two fingers zoom the map and don't reach
        // the nodes.
        bool useOverlay = false;
    };
    explicit MapScrollGroup(const Params& params);

    // Returns the factor for `zoom` that makes the map as small as the borders allow. Ignores `minZoom` and
    // `maxZoom`.
    double getMaxZoomOut() const;

    // Scrolls the map until `point` is at the centre of `borders`, or as near to it as the size of the map
    // allows. `point` is in local coordinates of the map. While the map scrolls, fingers can't move it.
    using OnFocused = ScrolledMap::OnFocused;
    void focusOnPoint(Point point, OnFocused onFocused = {});
    void focusOnItem(const Node& item, OnFocused onFocused = {});  // `item` must be on the map

    void resetMapScrollTouches() override;

protected:
    bool handle(const Touch& touch) override;
    double limitScale(double scale) const override;
    void advance() override;

private:
    bool handleOverlay(const Touch& touch);
    void routeTouch(const Touch& touch);

    const Params params_;
    Point pendingDelta_;       // movement of the finger that the map will follow in the next frame
    Node* overlay_ = nullptr;  // receives the touches before the nodes on the map; null without `useOverlay`
    // The area of the overlay, except for a narrow strip along its edges. While a single finger is in this
    // strip, the overlay ignores its movements, because the finger may be leaving the map.
    Rect innerArea_;
    std::vector<Touch> overlayTouches_;  // last event of each touch on the overlay
};
