// A group of nodes with physics bodies. To scroll the nodes, call `setOffset` instead of moving the group.
// Collisions are calculated in the local coordinates of each group. So if a group is moved, its bodies
// collide with those of other groups although they don't touch on the screen.
//
// Don't use a StageSpawner with a PhysicsGroup, because the StageSpawner ignores `setOffset`. Instead, put
// all bodies that can collide into the same plain Group, and move that group.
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
