#include "zblibrary/life/ZBTouchLocker.h"

#include "platform/Screen.h"

namespace ZBTouchLocker {

namespace {

class Lock : public Node {
public:
    Lock(Rect area, double margin) : box_{0, 0, area.width + 2 * margin, area.height + 2 * margin} {
        anchor = {0, 0};
        moveTo({area.x - margin, area.y - margin});
        visible = false;
        takesTouchesUnseen = true;
        onTouch = [](const Touch&) { return true; };
    }

    Rect box() const override { return box_; }
    std::string_view kind() const override { return "touch lock"; }

private:
    Rect box_;
};

void lock(Group& group, Rect area, double margin) {
    unlockTouch(group);
    group.add<Lock>(area, margin);
}

}  // namespace

void lockGlobalTouch(Group& group, double margin) { lock(group, Screen::geometry().visible, margin); }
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
