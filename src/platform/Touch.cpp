#include "platform/Touch.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Stage.h"
#include "platform/TouchPath.h"

namespace Touches {

namespace {

struct Finger {
    Touch touch;
    Ref<Node> focus;
    Ref<Node> watcher;
};

std::map<std::int64_t, Finger> fingers;  // by the window's number
std::int64_t lastId = 0;
Listeners<> requests;  // for several fingers; there is nothing to tell them
Ref<Node> handler;

Finger* fingerOf(std::int64_t touchId) {
    for (auto& [number, finger] : fingers)
        if (finger.touch.id == touchId) return &finger;
    return nullptr;
}

bool ask(const Ref<Node>& node, const Touch& touch) {
    if (!node || !node->hearsTouches()) return false;
    bool handled = false;
    Errors::protect([&] { handled = node->handleTouch(touch); });
    if (handled) handler = node;
    return handled;
}

void dispatch(const Finger& finger) {
    const auto& [touch, focus, watcher] = finger;
    handler = {};
    if (ask(watcher, touch)) return;
    if (focus.get() != watcher.get() && ask(focus, touch)) return;
    TouchPath path;
    path.collect(Stage::root(), touch.position);
    // What the taker left unhandled goes on beneath it, not to what lies above.
    auto next = path.nodes.begin();
    if (focus) {
        const auto taker =
            std::find_if(next, path.nodes.end(), [&](auto& node) { return node.get() == focus.get(); });
        if (taker != path.nodes.end()) next = taker + 1;
    }
    for (; next != path.nodes.end(); ++next)
        if ((!watcher || next->get() != watcher.get()) && ask(*next, touch)) return;
}

void tell(std::int64_t number, Touch::Phase phase, Point position) {
    const auto found = fingers.find(number);
    if (found == fingers.end()) return;
    found->second.touch.phase = phase;
    found->second.touch.position = position;
    found->second.touch.time = Clock::now();
    const Finger finger = found->second;
    if (finger.touch.isOver()) fingers.erase(found);
    dispatch(finger);
}

}  // namespace

void setFocus(std::int64_t touchId, Node& node) {
    if (Finger* finger = fingerOf(touchId)) finger->focus = node;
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
    if (Finger* finger = fingerOf(touchId)) finger->watcher = node;
}

Subscription requestMultitouch() { return requests.add({}); }
bool isMultitouch() { return !requests.isEmpty(); }

void press(std::int64_t finger, Point position) {
    if (fingers.contains(finger) || (!isMultitouch() && !fingers.empty())) return;
    fingers[finger].touch = {.id = ++lastId, .start = position};
    tell(finger, Touch::Phase::kBegan, position);
}

void move(std::int64_t finger, Point position) { tell(finger, Touch::Phase::kMoved, position); }
void release(std::int64_t finger, Point position) { tell(finger, Touch::Phase::kEnded, position); }

Point positionOf(std::int64_t finger) {
    const auto found = fingers.find(finger);
    return found == fingers.end() ? Point{} : found->second.touch.position;
}

Node* lastHandler() { return handler.get(); }

void cancelAll() {
    while (!fingers.empty()) {
        const auto& [number, finger] = *fingers.begin();
        tell(number, Touch::Phase::kCancelled, finger.touch.position);
    }
}

}  // namespace Touches
