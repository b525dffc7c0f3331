// A group of things with bodies. Bodies meet where their nodes lie in their group, so the group itself stays
// at the origin: moving it moves whatever lies in it at that moment.
//
// A StageSpawner goes by the place of its group and brings nothing into this one. Give it a plain Group: that
// may scroll with its bodies, as long as all that meet each other lie in it.
#pragma once

#include "platform/Node.h"

class PhysicsGroup : public Group {
public:
    void setOffset(Point offset) {
        for (const auto& child : children()) child->moveTo(child->position() + offset - offset_);
        offset_ = offset;
    }
    Point offset() const { return offset_; }

private:
    Point offset_;
};
