// A map that is much larger than the screen. Callbacks can forbid the map to move, to glide or to stop
// gliding. Compared with a MapScrollGroup, it follows the finger without delay and glides longer.
//
//     auto& scroll = add<BigMapScrollGroup>({.borders = screen,
//                                            .map = std::make_unique<GroupManager>(elements),
//                                            .onMoving = [&](Point) { return !isLocked; }});
//
// A touch that moves the map doesn't count as handled. So the `onTouch` of this group and the nodes behind
// the map receive the touch, too. If the map is a GroupManager, its `update` is called after each movement.
#pragma once

#include "platform/Callback.h"
#include "zblibrary/scroll/ScrolledMap.h"

class BigMapScrollGroup : public ScrolledMap {
public:
    // The members mean the same as in ScrollBars::Style, but these bars never fade. If `bottomBar` or
    // `sideBar` isn't set, this bar has a grey background instead of an image.
    struct Bars {
        double width = 10;
        Point offset;
        Color sliderColor{75 / 255.F, 75 / 255.F, 75 / 255.F};
        std::optional<ScrollBars::Background> bottomBar;
        std::optional<ScrollBars::Background> sideBar;
        ImageParams arrow;
    };

    struct Params {
        Rect borders;                     // area that the map should fill; content units (see Screen.h)
        std::unique_ptr<Group> map{};     // default: an empty group, which needs an `extent`
        Rect extent;                      // area of the map, in its local coordinates; default: the map's box
        std::optional<double> maxZoomIn;  // largest scale when zooming in; default: no limit
        std::string mask;                 // image that limits the visible area of the map
        std::optional<Point> maskCenter;  // position on the screen; default: the centre of `borders`
        Bars bars{};

        // Each callback can forbid something by returning false. Default: all is allowed.
        Callback<bool()> onStartMoving;        // false: the map doesn't glide after the finger is released
        Callback<bool(Point delta)> onMoving;  // false: the map doesn't move by `delta`
        Callback<bool()> onStopMoving;         // false: a touch doesn't stop the glide, only friction does
    };
    explicit BigMapScrollGroup(Params params);

    // Scrolls the map until the point that is now at `inContent` is at the centre of `borders`, or as near to
    // it as the size of the map allows. `inContent` is a position on the screen, in content units. While the
    // map scrolls, fingers can't move it.
    void focusOnPoint(Point inContent);
    void focusOnItem(const Node& item);  // `item` must be on the map

    // Moves the map at once, so that `point` is at the centre of `borders`, or as near to it as the size of
    // the map allows. Returns the point that is really at the centre now. `point` and the result are relative
    // to the top left corner of the map, in content units. `onMoving` can't forbid this movement.
    Point setNewCenterPoint(Point point);

    // Adds an object to the map, with its centre at `point`. Near an edge, the object is moved so that all of
    // it is on the map. `offset` is added afterwards and may move it off the map. `point` is relative to the
    // top left corner of the map, in the map's local coordinates.
    Node& insertObjectAt(std::unique_ptr<Node> object, Point point, Point offset = {});

protected:
    bool handle(const Touch& touch) override;
    double limitScale(double scale) const override;
    bool mayMove(Point delta) override;
    bool mayStopFling() override;
    void didMove() override;

private:
    const Params params_;
};
