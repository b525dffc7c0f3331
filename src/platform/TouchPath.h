// The nodes under a point, in the order in which they are called for a touch.
#pragma once

#include <vector>

#include "platform/Node.h"

struct TouchPath {
    std::vector<WeakRef<Node>> nodes;

    // Returns whether the node can be touched. If it can't, its children can't be touched either.
    static bool isTouchable(const Node& node) {
        return (node.visible && node.alpha > 0) || node.touchableWhenInvisible;
    }

    // Adds `node` and its children to `nodes`, if they are at `point` and have touch listeners. `point` is in
    // the coordinates of the node's parent. Returns whether the node or one of its children is at `point`.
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
