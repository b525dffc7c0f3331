// A world of which only what is near the screen exists: its elements are made when they come near, and go
// when they are far away. Meant as the map of a BigMapScrollGroup, which keeps it up to date; whoever moves
// it himself calls `update`.
#pragma once

#include <memory>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"

class GroupManager : public Group {
public:
    struct Element {
        Rect rect;                  // in the group's units
        bool isForeground = false;  // in front of all that is there when it comes, not behind it
        Callback<std::unique_ptr<Node>()> create;
    };
    explicit GroupManager(std::vector<Element> elements);

    void update();
    bool isOutOfScreen(const Element& element) const;

    Rect box() const override { return box_; }  // of all elements, whether they are there or not

private:
    struct Entry {
        Element element;
        bool isCreated = false;
        WeakRef<Node> node;  // empty when it has gone by itself
    };

    std::vector<Entry> entries_;
    Rect box_;
};
