// Older functions for tweens. Use platform/Tween.h and zblibrary/motion/Tasks.h instead.
#pragma once

#include <memory>
#include <string>

#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"

namespace old::v1 {

namespace ZBTransition {

// Lets the tween run to its end, even if the caller is destroyed. If `add` is false, `cancelAll` doesn't
// cancel the tween.
std::shared_ptr<Tween> start(Tween tween, bool add = true);
void cancelAll();

// Fades `source` out and `destination` in, for example `start(dissolve(morning, noon))`.
Tween dissolve(Node& source, Node& destination, double time = 500, double delay = 0);

}  // namespace ZBTransition

// Starts and cancels the tweens of an object by name or number. A new tween cancels the old one with the same
// name or number.
class TransitionControls {
public:
    int startTransition(Tween tween);  // returns a number for `cancelTransition`
    void startTransition(const std::string& id, Tween tween) { tweens_.start(keyFor(id), std::move(tween)); }
    void startTransition(int id, Tween tween);
    void cancelTransition(const std::string& id) { tweens_.cancel(keyFor(id)); }
    void cancelTransition(int id) { tweens_.cancel(std::to_string(id)); }
    void cancelAllTransitions() { tweens_.cancelAll(); }

private:
    // The prefix distinguishes the name "1" from the number 1.
    static std::string keyFor(const std::string& id) { return "name " + id; }

    Tasks<Tween> tweens_;
    int highestId_ = 0;
};

}  // namespace old::v1
