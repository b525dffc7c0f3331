// The nodes under a point, in the order in which they are called for a touch.
#pragma once

#include <vector>

#include "platform/Node.h"

struct TouchPath {
    std::vector<WeakRef<Node>> nodes;

    // Whether the node or its children can be touched.
    static bool isTouchable(const Node& node) {
        return (node.visible && node.alpha > 0) || node.touchableWhenInvisible;
    }

    // Returns whether `node` or one of its children is at `point`, in the parent's coordinates.
    bool collect(Node& node, Point point) {
        if (!isTouchable(node)) return false;
        const Point local = node.toParent().inverse()(point);
        if (!node.isHit(local)) return false;
        if (auto* group = dynamic_cast<Group*>(&node)) {
            bool hit = false;
            const auto& children = group->children();
            for (auto child = children.rbegin(); child != children.rend(); ++child)
                hit |= collect(**child, local);
            if (!hit) return false;
        }
        if (node.hasTouchListeners()) nodes.emplace_back(node);
        return true;
    }
};
