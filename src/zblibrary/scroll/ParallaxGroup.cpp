#include "zblibrary/scroll/ParallaxGroup.h"

#include "platform/Frame.h"

ParallaxGroup::ParallaxGroup(const Params& params)
    : velocity(params.velocity), orientation(params.orientation) {
    for (const Layer& layer : params.layers) {
        Group& group = insert(std::make_unique<Group>(), layer.zIndex);
        group.moveTo(layer.offset);  // first, because the grid builds the cells for the current position
        layers_.push_back({group, layer.velocityFactor, std::make_unique<GridController>(group, layer.grid)});
    }
}

void ParallaxGroup::move(Point delta) {
    for (const MovingLayer& layer : layers_) {
        layer.group.x += delta.x * layer.factor.x;
        layer.group.y += delta.y * layer.factor.y;
        layer.grid->update();
    }
}

void ParallaxGroup::setPosition(Point target) {
    const Point delta = target - position();
    moveTo(target);
    for (const MovingLayer& layer : layers_) {
        layer.group.x -= delta.x * (1 - layer.factor.x);
        layer.group.y -= delta.y * (1 - layer.factor.y);
        layer.grid->update();
    }
}

void ParallaxGroup::loadPosition(Point topLeft) {
    for (const MovingLayer& layer : layers_) {
        layer.grid->finish();
        layer.grid->loadCoordinate(topLeft);
    }
}

void ParallaxGroup::start() {
    drifting_ = Frame::onEach([this] { move(orientation * velocity); });
}

void ParallaxGroup::stop() { drifting_.cancel(); }
