// Keeps fingers off a group while something in it moves or waits: an invisible sheet above everything that is
// in the group at that moment. A second lock takes the place of the first.
#pragma once

#include <memory>

#include "platform/Node.h"

namespace ZBTouchLocker {

// Over the visible screen and a little beyond it; for a group at the origin of the content.
void lockGlobalTouch(Group& group);

// Over what the group covers now.
void lockLocalTouch(Group& group, double margin = 0);

void unlockTouch(Group& group);

// Locks to insert wherever they are needed, and to remove by hand. One over what a group covers fits only
// into that group:
//
//     auto& lock = screen.insert(ZBTouchLocker::newGlobalLocker(), 2);
std::unique_ptr<Node> newLocker(const Rect& area, double margin = 0);
std::unique_ptr<Node> newGlobalLocker(double margin = 0);                     // over the visible screen
std::unique_ptr<Node> newLocalLocker(const Group& group, double margin = 0);  // over what the group covers

}  // namespace ZBTouchLocker
