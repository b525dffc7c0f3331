// A map larger than the screen, under a thumb: it follows one finger, glides on after a flick, and zooms in
// steps while two fingers spread or close, or a wheel turns.
//
//     auto& scroll = add<MapScrollGroup>({.borders = screen, .extent = grid.extent(), .minZoom = 0.5});
//     scroll.map().add<Picture>(...);
//
// What lies on the map is asked first about each touch. What it leaves unhandled moves the map, be it the
// beginning of a touch or a later move: so a cell that notices that a tap has become a drag just lets go of
// it.
#pragma once

#include "zblibrary/scroll/ScrolledMap.h"

class MapScrollGroup : public ScrolledMap {
public:
    struct Params {
        Rect borders;                    // what the map has to cover, in content units
        Rect extent;                     // of the map in its own units; what lies on it may reach further
        double minZoom = 0;              // scale of the map; never so small that the borders show
        std::optional<double> maxZoom;   // but never larger than this; left out: any
        bool limitByLargerSide = false;  // may show the borders on two sides, until the map fits into them

        std::string mask;                       // a picture that limits what shows of the map
        std::optional<Point> maskCenter;        // left out: the middle of the borders
        std::optional<ScrollBars::Style> bars;  // left out: none until `showBars`

        // For content that keeps every touch: the map moves with a finger all the same, and two fingers are
        // the map's.
        bool useOverlay = false;
    };
    explicit MapScrollGroup(const Params& params);

    double getMaxZoomOut() const;  // the factor that leads to the smallest scale that the borders allow

    // Brings a point of the map to the middle, as far as the borders allow, while no finger can move it.
    using OnFocused = ScrolledMap::OnFocused;
    void focusOnPoint(Point point, OnFocused onFocused = {});
    void focusOnItem(const Node& item, OnFocused onFocused = {});  // which lies on the map

    void resetMapScrollTouches() override;

protected:
    bool handle(const Touch& touch) override;
    double limitScale(double scale) const override;
    void advance() override;

private:
    bool handleOverlay(const Touch& touch);
    void routeTouch(const Touch& touch);

    const Params params_;
    Point pendingDelta_;  // what the fingers have moved since the last frame
    Node* overlay_ = nullptr;
    Rect innerArea_;                     // of the overlay; a finger near its edge may be leaving
    std::vector<Touch> overlayTouches_;  // that are on it, as they were last
};
