// Several endless backgrounds, one behind the other. Distant layers can move more slowly than near ones. The
// parameters can be stored as a constant:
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
    // How far a layer moves when the whole group moves by 1 unit: one number for both axes, or one for each.
    struct Factor : Point {
        Factor(double both) : Point{both, both} {}
        Factor(double across, double down) : Point{across, down} {}
    };
    struct Layer {
        GridStyle grid;
        Point offset;
        Factor velocityFactor = 1;
        int zIndex = 0;  // how many of the earlier layers in the list are behind this one
    };
    struct Params {
        std::vector<Layer> layers;  // from front to back, unless `zIndex` is set
        double velocity = 1;        // units per frame, after `start`
        Point orientation{-1, 0};   // direction of the movement after `start`; a longer vector is faster
    };
    explicit ParallaxGroup(const Params& params);

    void move(Point delta);  // moves each layer by `delta` times its factor

    // Moves the group to `target`. On the screen, each layer moves by the group's movement times its own
    // factor, so distant layers move less.
    void setPosition(Point target);

    // Rebuilds all layers: removes their images, and the next movement creates new ones. Ignores `topLeft`.
    void loadPosition(Point topLeft);

    void start();  // moves the layers in every frame
    void stop();

    // Changes of these members take effect in the next frame.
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
