// A greyscale image that hides parts of a group: everything where the image is black, and everything outside
// of the image. The image keeps its natural size when the group's content changes; use `xScale` and `yScale`
// to resize it. Up to three masks can be nested.
#pragma once

#include <memory>
#include <string>

#include "platform/Geometry.h"
#include "platform/Texture.h"

class Mask {
public:
    // Position of the image's centre in the local coordinates of the masked group.
    double x = 0;
    double y = 0;
    double xScale = 1;
    double yScale = 1;
    double rotation = 0;  // degrees, clockwise

    // Returns null if the image is missing or damaged. A group without a mask is completely visible.
    static std::unique_ptr<Mask> load(const std::string& image);

    // Returns a mask that shows only this area of the group.
    static std::unique_ptr<Mask> rectangle(const Rect& area);

    bool isVisibleAt(Point local) const;  // false where the image is black, and outside of the image

    Rect clip(const Rect& box) const;  // the part of `box` inside the mask's bounding box

    const Texture& texture() const { return texture_; }
    Transform transform() const { return Transform::placed({x, y}, rotation, xScale, yScale); }

private:
    explicit Mask(ScaledPixels image) : texture_(std::move(image.pixels), image.scale) {}
    Texture texture_;
};
