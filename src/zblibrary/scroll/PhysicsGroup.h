// A group of nodes with physics bodies. To scroll it, call `setOffset`, which moves the current children.
// Don't move the group itself: bodies use the local coordinates of their group, so they would touch bodies of
// other groups at the wrong places.
//
// For a StageSpawner, use a plain Group instead, because a StageSpawner only notices movements of the group
// itself. A plain Group may be moved, too, if it contains all bodies that can touch each other.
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
