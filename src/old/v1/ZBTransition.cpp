#include "old/v1/ZBTransition.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/WeakRef.h"

namespace old::v1 {

namespace {

struct Running {
    std::shared_ptr<Tween> tween;
    bool obeysCancelAll;
};
std::vector<Running> running;

}  // namespace

std::shared_ptr<Tween> ZBTransition::start(Tween tween, bool add) {
    std::erase_if(running, [](const Running& each) { return each.tween->isOver(); });
    return running.emplace_back(std::make_shared<Tween>(std::move(tween)), add).tween;
}

void ZBTransition::cancelAll() {
    for (const Running& each : std::vector(running))
        if (each.obeysCancelAll) each.tween->cancel();
}

Tween ZBTransition::dissolve(Node& source, Node& destination, double time, double delay) {
    destination.alpha = 0;
    return Tween::to(destination,
                     {.alpha = 1,
                      .time = time,
                      .delay = delay,
                      .onStep = [from = WeakRef<Node>(source), alpha = source.alpha](double done) {
                          if (from) from->alpha = alpha * (1 - done);
                      }});
}

int TransitionControls::startTransition(Tween tween) {
    const int id = highestId_ + 1;
    startTransition(id, std::move(tween));
    return id;
}

void TransitionControls::startTransition(int id, Tween tween) {
    highestId_ = std::max(highestId_, id);
    tweens_.start(std::to_string(id), std::move(tween));
}

}  // namespace old::v1
