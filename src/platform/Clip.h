// A window on what lies in it: nothing shows, or can be touched, outside of a fixed size.
#pragma once

#include "platform/Node.h"

class Clip : public Group {
public:
    struct Params {
        Size size;  // the origin of what lies in it is in the middle
    };
    explicit Clip(const Params& params) : size_(params.size) {}

    Rect box() const override { return {-size_.width / 2, -size_.height / 2, size_.width, size_.height}; }
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "clip"; }

protected:
    bool isAnchored() const override { return true; }

private:
    Size size_;
};
