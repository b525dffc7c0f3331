#include "zblibrary/controls/TouchControl.h"

#include <algorithm>

void TouchControl::activate() {
    if (subscription_ || !group_) return;
    subscription_ = group_->addTouchListener([this](const Touch& touch) {
        handle(touch);
        return true;
    });
}

void TouchControl::deactivate() {
    subscription_.cancel();
    Touch end = touches_.empty() ? Touch{.start = position_.value_or(Point{})} : touches_.back();
    end.phase = Touch::Phase::kEnded;
    end.position = position_.value_or(end.start);
    for (const Touch& touch : touches_) Touches::releaseFocus(touch.id);
    touches_.clear();
    endGuard_.runUnlessBusy([end] { ZBNotification::announce(kTouchControl, end); });
}

void TouchControl::handle(const Touch& touch) {
    const bool isLatest = !touches_.empty() && touches_.back().id == touch.id;
    if (touch.phase == Touch::Phase::kBegan) {
        if (!group_) return;  // the previous listener has removed the group
        const WeakRef<TouchControl> self(this);
        Touches::setFocus(touch.id, *group_);
        if (!self) return;  // the node that lost the focus has destroyed this object
        touches_.push_back(touch);
        position_ = touch.position;
        if (touches_.size() == 1) announce(touch);
    } else if (touch.isOver()) {
        std::erase_if(touches_, [&](const Touch& each) { return each.id == touch.id; });
        if (touches_.empty())
            announce(touch);
        else if (isLatest)
            position_ = touches_.back().position;
    } else {
        for (Touch& each : touches_)
            if (each.id == touch.id) each = touch;
        if (isLatest) announce(touch);
    }
}

void TouchControl::announce(const Touch& touch) {
    position_ = touch.position;
    const Callback<void()> announce = [touch] { ZBNotification::announce(kTouchControl, touch); };
    if (touch.isOver())
        endGuard_.runUnlessBusy(announce);
    else
        announce();
}
