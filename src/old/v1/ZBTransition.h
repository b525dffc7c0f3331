// Unlike today's tweens, those that are started here run on by themselves and can be cancelled together.
#pragma once

#include <memory>
#include <string>

#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"

namespace old::v1 {

namespace ZBTransition {

// `add` false: it is none of those that `cancelAll` ends.
std::shared_ptr<Tween> start(Tween tween, bool add = true);
void cancelAll();

// Fades one into the other: `start(dissolve(morning, noon))`.
Tween dissolve(Node& source, Node& destination, double time = 500, double delay = 0);

}  // namespace ZBTransition

// What an object has running, by name or by number. A name that is used again cancels what was under it.
class TransitionControls {
public:
    int startTransition(Tween tween);  // under a number that nobody has used, which it answers
    void startTransition(const std::string& id, Tween tween) { tweens_.start(keyFor(id), std::move(tween)); }
    void startTransition(int id, Tween tween);
    void cancelTransition(const std::string& id) { tweens_.cancel(keyFor(id)); }
    void cancelTransition(int id) { tweens_.cancel(std::to_string(id)); }
    void cancelAllTransitions() { tweens_.cancelAll(); }

private:
    static std::string keyFor(const std::string& id) { return "name " + id; }  // "1" is not the number 1

    Tasks<Tween> tweens_;
    int highestId_ = 0;  // number so far
};

}  // namespace old::v1
