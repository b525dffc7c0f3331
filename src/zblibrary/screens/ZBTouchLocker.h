// Blocks touches on a group, for example during an animation: adds an invisible node above all current
// children of the group. A second lock replaces the first.
#pragma once

#include <memory>

#include "platform/Node.h"

namespace ZBTouchLocker {

// The lock covers the whole screen, unless the group or one of its parents is moved or scaled.
void lockGlobalTouch(Group& group);

// The lock covers only the current bounding box of the group. If the group grows, call this again.
void lockLocalTouch(Group& group, double margin = 0);

void unlockTouch(Group& group);

// The `new...` functions return a lock that isn't in a group yet. You can insert it at any index.
// `unlockTouch` doesn't remove it, so remove it yourself. A lock from `newLocalLocker` only fits into the
// same `group`.
//
//     auto& lock = screen.insert(ZBTouchLocker::newGlobalLocker(), 2);
std::unique_ptr<Node> newLocker(const Rect& area, double margin = 0);
std::unique_ptr<Node> newGlobalLocker(double margin = 0);                     // covers the visible screen
std::unique_ptr<Node> newLocalLocker(const Group& group, double margin = 0);  // covers the box of `group`

}  // namespace ZBTouchLocker
