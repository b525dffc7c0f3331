// Reports the position of the finger on a group. If there are several fingers, only the latest one counts.
// Has the same functions as TiltControl, so that a game can use either.
#pragma once

#include <optional>
#include <vector>

#include "platform/Node.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/core/ZBNotification.h"

// Sent by an active TouchControl: kBegan when the first finger comes down, and kEnded or kCancelled when the
// last one leaves. In between, only moves of the latest finger are sent.
inline const Notification<Touch> kTouchControl{"touchControl"};

class TouchControl : public Referable {
public:
    explicit TouchControl(Node& group) : group_(group) {}

    void activate();
    void deactivate();  // sends kEnded, even if no finger is down; at {0, 0} before the first touch
    void initialize() { position_.reset(); }
    void calibrate() {}

    // Returns the last position of the finger; nullopt before the first touch and after `initialize`.
    const std::optional<Point>& position() const { return position_; }

private:
    void handle(const Touch& touch);
    void announce(const Touch& touch);

    WeakRef<Node> group_;
    std::optional<Point> position_;
    std::vector<Touch> touches_;  // latest event of each finger; the newest finger is the last entry
    Subscription subscription_;
    ReentrancyGuard endGuard_;
};
