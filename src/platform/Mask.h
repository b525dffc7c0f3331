// A greyscale image that hides a group where the image is black, and outside of the image. It keeps its
// natural size when images in the group are resized; use `xScale` and `yScale` to resize the mask too. Up to
// three masks can be nested.
#pragma once

#include <memory>
#include <string>

#include "platform/Geometry.h"
#include "platform/Texture.h"

class Mask {
public:
    // In the coordinates of the group. Moving the children of the group doesn't move the mask.
    double x = 0;  // centre of the image
    double y = 0;
    double xScale = 1;
    double yScale = 1;
    double rotation = 0;  // degrees, clockwise

    // Returns null if the image is missing or damaged; the whole group is visible then.
    static std::unique_ptr<Mask> load(const std::string& image);

    // Returns a mask that shows only this area.
    static std::unique_ptr<Mask> rectangle(const Rect& area);

    bool isVisibleAt(Point local) const;  // whether this point can be touched

    Rect clip(const Rect& box) const;  // the part of `box` inside the mask's bounding box

    const Texture& texture() const { return texture_; }
    Transform transform() const { return Transform::placed({x, y}, rotation, xScale, yScale); }

private:
    explicit Mask(ScaledPixels image) : texture_(std::move(image.pixels), image.scale) {}
    Texture texture_;
};
