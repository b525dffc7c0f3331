// A group of nodes with physics bodies. To scroll it, call `setOffset`, which moves the current children.
// Don't move the group itself. Collisions are calculated in the local coordinates of each group, so bodies
// would collide with bodies of other groups although they don't touch on the screen.
//
// For a StageSpawner, use a plain Group instead, because a StageSpawner only notices movements of the group
// itself. Put all bodies that can collide into this one group.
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
