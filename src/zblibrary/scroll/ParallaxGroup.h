// Endless backgrounds behind each other, of which the far ones move slower than the near ones. A record of
// its parameters is a style of its own:
//
//     inline const ParallaxGroup::Params Hills{
//         .layers = {{.grid = {.images = {{{.image = {"trees.png"}}}}}},
//                    {.grid = {.images = {{{.image = {"hills.png"}}}}}, .velocityFactor = 0.4}}};
//
//     auto& hills = add<ParallaxGroup>(Hills);
//     hills.start();
#pragma once

#include <memory>
#include <vector>

#include "platform/Listeners.h"
#include "zblibrary/scroll/GridController.h"

class ParallaxGroup : public Group {
public:
    // Which part of a movement a layer follows: one for both axes, or one for each.
    struct Factor : Point {
        Factor(double both) : Point{both, both} {}
        Factor(double across, double down) : Point{across, down} {}
    };
    struct Layer {
        GridStyle grid;
        Point offset;
        Factor velocityFactor = 1;
        int zIndex = 0;  // from the bottom, among the layers before it in the list
    };
    struct Params {
        std::vector<Layer> layers;  // the front one first
        double velocity = 1;        // units a frame, while it drifts
        Point orientation{-1, 0};   // where to
    };
    explicit ParallaxGroup(const Params& params);

    void move(Point delta);  // the layers, each by its part of it

    // The group itself, so that on the screen each layer moves by its part of the way.
    void setPosition(Point target);

    // Empties all layers. They are filled again when something moves next.
    void loadPosition(Point topLeft);

    void start();  // drifting by itself
    void stop();

    // Of the drift. Free to change at any time.
    double velocity;
    Point orientation;

private:
    struct MovingLayer {
        Group& group;
        Point factor;
        std::unique_ptr<GridController> grid;
    };

    std::vector<MovingLayer> layers_;
    Subscription drifting_;
};
