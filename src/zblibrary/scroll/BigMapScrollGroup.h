// A map much larger than the screen, whose owner has a say in how it moves: he may forbid a flick, a step or
// a halt. It follows every finger at once and glides long.
//
//     auto& scroll = add<BigMapScrollGroup>({.borders = screen,
//                                            .map = std::make_unique<GroupManager>(elements),
//                                            .onMoving = [&](Point) { return !isLocked; }});
//
// It claims no touch: what lies beneath it, and its own `onTouch`, hear of each as well. A GroupManager as
// its map is kept up to date.
#pragma once

#include "platform/Callback.h"
#include "zblibrary/scroll/ScrolledMap.h"

class BigMapScrollGroup : public ScrolledMap {
public:
    // They never fade, and lie on a grey ground unless they have a picture of their own.
    struct Bars {
        double width = 10;
        Point offset;  // as in a ScrollBars::Style, and so all that follows
        Color sliderColor{75 / 255.F, 75 / 255.F, 75 / 255.F};
        std::optional<ScrollBars::Background> bottomBar;
        std::optional<ScrollBars::Background> sideBar;
        ImageParams arrow;
    };

    struct Params {
        Rect borders;                     // what the map has to cover, in content units
        std::unique_ptr<Group> map{};     // left out: an empty one, which needs an extent
        Rect extent;                      // of the map in its own units; left out: its box
        std::optional<double> maxZoomIn;  // scale of the map
        std::string mask;                 // a picture that limits what shows of the map
        std::optional<Point> maskCenter;  // left out: the middle of the borders
        Bars bars{};

        // Each answers whether the map may do so.
        Callback<bool()> onStartMoving;        // glide on after a finger has left it
        Callback<bool(Point delta)> onMoving;  // make this step, before the borders limit it
        Callback<bool()> onStopMoving;         // end a flick for a finger, or because it is slow
    };
    explicit BigMapScrollGroup(Params params);

    // Brings a point of the content to the middle, as far as the borders allow, while no finger can move it.
    void focusOnPoint(Point inContent);
    void focusOnItem(const Node& item);  // which lies on the map

    // Brings a point to the middle at once; nobody can forbid it. Counts from the map's top left corner in
    // content units, as does the point that it answers: the nearest one that could get there.
    Point setNewCenterPoint(Point point);

    // Puts the middle of an object there, or as near as the whole of it fits on the map. Counts from the
    // map's top left corner in its own units. The offset is added at the end, whatever it leads to.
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
