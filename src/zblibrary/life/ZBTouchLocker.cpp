#include "zblibrary/life/ZBTouchLocker.h"

#include "platform/Screen.h"
#include "platform/TouchArea.h"

namespace ZBTouchLocker {

namespace {

class Lock : public TouchArea {
public:
    using TouchArea::TouchArea;
    std::string_view kind() const override { return "touch lock"; }
};

void lock(Group& group, Rect area, double margin) {
    unlockTouch(group);
    const Rect wider{area.x - margin, area.y - margin, area.width + 2 * margin, area.height + 2 * margin};
    group.add<Lock>(wider).keepTouches();
}

}  // namespace

void lockGlobalTouch(Group& group) {
    constexpr double kBeyond = 8;
    lock(group, Screen::geometry().visible, kBeyond);
}

void lockLocalTouch(Group& group, double margin) {
    unlockTouch(group);  // it is no part of what the group covers
    lock(group, group.box(), margin);
}

void unlockTouch(Group& group) {
    for (const auto& child : group.children()) {
        if (!dynamic_cast<Lock*>(child.get())) continue;
        child->remove();
        return;
    }
}

}  // namespace ZBTouchLocker
