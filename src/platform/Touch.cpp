#include "platform/Touch.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Stage.h"
#include "platform/TouchPath.h"

namespace Touches {

namespace {

struct Finger {
    Touch touch;
    WeakRef<Node> focus;
    std::vector<WeakRef<Node>> watchers;  // in the order in which they are called
};

std::map<std::int64_t, Finger> fingers;  // key: the device's number for the finger
std::int64_t lastId = 0;
Listeners<> multitouchRequests;  // an empty listener for each request, removed by its Subscription
WeakRef<Node> handler;

Finger* fingerOf(std::int64_t touchId) {
    for (auto& [number, finger] : fingers)
        if (finger.touch.id == touchId) return &finger;
    return nullptr;
}

bool call(const WeakRef<Node>& node, const Touch& touch) {
    if (!node || !node->hasTouchListeners()) return false;
    bool handled = false;
    Errors::protect([&] { handled = node->handleTouch(touch); });
    return handled;
}

// Calls the node. Returns true if the node has handled or cancelled the touch.
bool deliver(const WeakRef<Node>& node, const Touch& touch) {
    const bool handled = call(node, touch);
    if (handled) handler = node;
    return handled || (!touch.isOver() && !isDown(touch.id));
}

void cancel(const WeakRef<Node>& node, Touch touch) {
    touch.phase = Touch::Phase::kCancelled;
    call(node, touch);
}

void dispatch(const Finger& finger) {
    const auto& [touch, focus, watchers] = finger;
    const auto isWatching = [&](const WeakRef<Node>& node) {
        return node && std::ranges::find(watchers, node.get(), &WeakRef<Node>::get) != watchers.end();
    };
    handler = {};
    for (auto watcher = watchers.begin(); watcher != watchers.end(); ++watcher) {
        if (!deliver(*watcher, touch)) continue;
        if (!touch.isOver()) return;
        // Cancel the touch for the other nodes. Otherwise, a list would still wait for the end of this touch,
        // and ignore all later ones.
        while (++watcher != watchers.end()) cancel(*watcher, touch);
        if (!isWatching(focus)) cancel(focus, touch);
        return;
    }
    if (!isWatching(focus) && deliver(focus, touch)) return;
    TouchPath path;
    path.collect(Stage::root(), touch.position);
    // If the node with the focus hasn't handled the touch, continue with the nodes below it.
    auto next = path.nodes.begin();
    if (focus) {
        const auto focused =
            std::find_if(next, path.nodes.end(), [&](auto& node) { return node.get() == focus.get(); });
        if (focused != path.nodes.end()) next = focused + 1;
    }
    for (; next != path.nodes.end(); ++next)
        if (!isWatching(*next) && deliver(*next, touch)) return;
}

void update(std::int64_t number, Touch::Phase phase, Point position) {
    const auto found = fingers.find(number);
    if (found == fingers.end()) return;
    found->second.touch.phase = phase;
    found->second.touch.position = position;
    found->second.touch.time = Clock::frameTimestamp();
    const Finger finger = found->second;
    if (finger.touch.isOver()) fingers.erase(found);
    dispatch(finger);
}

}  // namespace

void setFocus(std::int64_t touchId, Node& node) {
    const Finger* finger = fingerOf(touchId);
    if (finger && finger->focus.get() != &node) cancel(WeakRef(finger->focus), finger->touch);
    // Search for the finger again: the node that lost the focus may have cancelled all touches.
    if (Finger* stillDown = fingerOf(touchId)) stillDown->focus = node;
}

void releaseFocus(std::int64_t touchId) {
    if (Finger* finger = fingerOf(touchId)) finger->focus = {};
}

Node* focusOf(std::int64_t touchId) {
    const Finger* finger = fingerOf(touchId);
    return finger ? finger->focus.get() : nullptr;
}

bool isDown(std::int64_t touchId) { return fingerOf(touchId); }

void watch(std::int64_t touchId, Node& node) {
    Finger* finger = fingerOf(touchId);
    if (!finger) return;
    auto& watchers = finger->watchers;
    std::erase_if(watchers, [&](const WeakRef<Node>& each) { return each.get() == &node; });
    // Insert `node` before the watchers of outer lists. The watcher of a list is a touch area in the list. So
    // if the parent of `each` contains `node`, `each` belongs to an outer list.
    const auto insertPosition = std::ranges::find_if(watchers, [&](const WeakRef<Node>& each) {
        const Node* group = node.parent();
        while (group && (!each || group != each->parent())) group = group->parent();
        return group;
    });
    watchers.insert(insertPosition, WeakRef(node));
}

void takeOver(std::int64_t touchId, Node& node) {
    if (Finger* finger = fingerOf(touchId)) {
        const Touch touch = finger->touch;
        for (const auto& watcher : std::exchange(finger->watchers, {}))
            if (watcher.get() != &node) cancel(watcher, touch);
    }
    setFocus(touchId, node);
}

Subscription requestMultitouch() { return multitouchRequests.add({}); }
bool isMultitouch() { return !multitouchRequests.isEmpty(); }

void press(std::int64_t finger, Point position) {
    if (fingers.contains(finger) || (!isMultitouch() && !fingers.empty())) return;
    fingers[finger].touch = {.id = ++lastId, .start = position, .startTime = Clock::frameTimestamp()};
    update(finger, Touch::Phase::kBegan, position);
}

void move(std::int64_t finger, Point position) { update(finger, Touch::Phase::kMoved, position); }
void release(std::int64_t finger, Point position) { update(finger, Touch::Phase::kEnded, position); }

Point positionOf(std::int64_t finger) {
    const auto found = fingers.find(finger);
    return found == fingers.end() ? Point{} : found->second.touch.position;
}

Node* lastHandler() { return handler.get(); }

void cancelAll() {
    while (!fingers.empty()) {
        const auto& [number, finger] = *fingers.begin();
        update(number, Touch::Phase::kCancelled, finger.touch.position);
    }
}

}  // namespace Touches
