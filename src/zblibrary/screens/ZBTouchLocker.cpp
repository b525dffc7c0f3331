#include "zblibrary/screens/ZBTouchLocker.h"

#include <cmath>
#include <utility>

#include "platform/Screen.h"
#include "platform/TouchArea.h"

namespace ZBTouchLocker {

namespace {

class Lock : public TouchArea {
public:
    Lock(const Rect& area, double margin)
        : TouchArea({roundToUnit(area.x) - margin, roundToUnit(area.y) - margin, area.width + 2 * margin,
                     area.height + 2 * margin}) {
        blockTouches();
    }
    std::string_view kind() const override { return "touch lock"; }

private:
    static double roundToUnit(double coordinate) { return std::floor(coordinate + 0.50001); }
};

// `unlockTouch` removes only locks of this type. Locks from `newLocker` are plain `Lock`s, and the caller
// removes them.
class GroupLock : public Lock {
    using Lock::Lock;
};

}  // namespace

void lockGlobalTouch(Group& group) {
    constexpr double kMargin = 8;
    unlockTouch(group);
    group.add<GroupLock>(Screen::geometry().visible, kMargin);
}

void lockLocalTouch(Group& group, double margin) {
    unlockTouch(group);  // first, because the bounding box would include the old lock
    group.add<GroupLock>(group.box(), margin);
}

void unlockTouch(Group& group) {
    for (const auto& child : group.children()) {
        if (!dynamic_cast<GroupLock*>(child.get())) continue;
        child->remove();
        return;
    }
}

std::unique_ptr<Node> newLocker(const Rect& area, double margin) {
    return std::make_unique<Lock>(area, margin);
}
std::unique_ptr<Node> newGlobalLocker(double margin) { return newLocker(Screen::geometry().visible, margin); }
std::unique_ptr<Node> newLocalLocker(const Group& group, double margin) {
    return newLocker(group.box(), margin);
}

}  // namespace ZBTouchLocker
