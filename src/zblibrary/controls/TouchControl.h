// The latest finger on a group, as one point: a steering that works with any number of thumbs. TiltControl
// has the same face.
#pragma once

#include <optional>
#include <vector>

#include "platform/Node.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/core/ZBNotification.h"

// Began with the first finger, ended with the last one; between them only the latest finger's moves.
inline const Notification<Touch> kTouchControl{"touchControl"};

class TouchControl : public Referable {
public:
    explicit TouchControl(Node& group) : group_(group) {}

    void activate();
    void deactivate();  // tells of an end, also when no finger is down
    void initialize() { position_.reset(); }
    void calibrate() {}

    // Nothing before the first touch.
    const std::optional<Point>& position() const { return position_; }

private:
    void handle(const Touch& touch);
    void announce(const Touch& touch);

    WeakRef<Node> group_;
    std::optional<Point> position_;
    std::vector<Touch> touches_;  // as they were last; the latest finger counts
    Subscription subscription_;
    ReentrancyGuard endGuard_;
};
