// A grey picture that lets a group show through where it is bright, and nothing outside of the picture. It
// always has its natural size: scale it where the pictures in the group are given another one. Three may lie
// inside each other.
#pragma once

#include <memory>
#include <string>

#include "platform/Geometry.h"
#include "platform/Texture.h"

class Mask {
public:
    // In the units of the group. What moves or scales inside the group does not move its mask.
    double x = 0;  // of the picture's centre
    double y = 0;
    double xScale = 1;
    double yScale = 1;
    double rotation = 0;  // degrees, clockwise

    // Null when the picture is missing or damaged, so that the group is shown whole.
    static std::unique_ptr<Mask> load(const std::string& image);

    // Lets all of that area show through.
    static std::unique_ptr<Mask> rectangle(const Rect& area);

    bool lets(Point local) const;  // touches through

    Rect cut(const Rect& box) const;  // what of it may show

    const Texture& texture() const { return texture_; }
    Transform place() const { return Transform::placed({x, y}, rotation, xScale, yScale); }

private:
    explicit Mask(ScaledPixels picture) : texture_(std::move(picture.pixels), picture.scale) {}
    Texture texture_;
};
