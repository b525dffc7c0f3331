#include "zblibrary/controls/NodeTouches.h"

#include <utility>

namespace {

// Takes the place of the node's own listener and keeps it.
struct Together {
    struct State {
        Listeners<const Touch&, bool&> listeners;
        std::function<bool(const Touch&)> own;
    };
    std::shared_ptr<State> state = std::make_shared<State>();

    bool operator()(const Touch& touch) const {
        bool handled = false;
        state->listeners.tell(touch, handled);
        return (state->own && state->own(touch)) || handled;
    }
};

}  // namespace

Subscription listenToTouches(Node& node, std::function<bool(const Touch&)> listener) {
    auto* together = node.onTouch.target<Together>();
    if (!together) {
        Together fresh;
        fresh.state->own = std::move(node.onTouch);
        node.onTouch = std::move(fresh);
        together = node.onTouch.target<Together>();
    }
    return together->state->listeners.add(
        [listener = std::move(listener)](const Touch& touch, bool& handled) { handled |= listener(touch); });
}
