// An invisible area that receives touches, for example as a margin around a small button.
#pragma once

#include "platform/Node.h"

class TouchArea : public Node {
public:
    explicit TouchArea(const Rect& area) : area_(area) {
        visible = false;
        touchableWhenInvisible = true;
    }
    Rect box() const override { return area_; }
    std::string_view kind() const override { return "touch area"; }

protected:
    bool isAnchored() const override { return false; }

private:
    Rect area_;
};
