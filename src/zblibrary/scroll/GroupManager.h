// A large world in which only the elements near the screen exist. Elements are created when they come near,
// and removed when they are far away. Use this group as the map of a BigMapScrollGroup, which calls `update`.
// If other code moves the group, it must call `update` afterwards.
#pragma once

#include <memory>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"

class GroupManager : public Group {
public:
    struct Element {
        Rect rect;                  // in local coordinates of the group
        bool isForeground = false;  // added in front of the existing elements, not behind them
        Callback<std::unique_ptr<Node>()> create;
    };
    explicit GroupManager(std::vector<Element> elements);

    void update();
    bool isOutOfScreen(const Element& element) const;

    Rect box() const override { return box_; }  // contains all elements, also those that don't exist now

private:
    struct Entry {
        Element element;
        bool isCreated = false;
        WeakRef<Node> node;  // null also if other code has removed the node
    };

    std::vector<Entry> entries_;
    Rect box_;
};
