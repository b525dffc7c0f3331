// Touches by fingers or the mouse, and the nodes that handle them.
#pragma once

#include <cmath>
#include <cstdint>

#include "platform/Geometry.h"
#include "platform/Listeners.h"

class Node;

struct Touch {
    enum class Phase { kBegan, kMoved, kEnded, kCancelled };

    std::int64_t id = 0;  // unique, never reused
    Phase phase = Phase::kBegan;
    Point position;   // content units
    Point start;      // where the finger came down
    double time = 0;  // ms, frame clock
    double startTime = 0;

    double distance() const { return std::hypot(position.x - start.x, position.y - start.y); }
    bool isOver() const { return phase == Phase::kEnded || phase == Phase::kCancelled; }
};

// Calls the nodes under the finger from top to bottom, and each group after its children. Stops when a node
// returns true, which means that it has handled the touch.
namespace Touches {

// From now on, `node` is called first for this touch, wherever the finger is. If it doesn't handle the touch,
// the nodes below it are called. The node that had the focus before gets a cancelled touch. The focus ends
// with the touch.
void setFocus(std::int64_t touchId, Node& node);
void releaseFocus(std::int64_t touchId);
Node* focusOf(std::int64_t touchId);  // null if no node has it
bool isDown(std::int64_t touchId);    // already false while nodes handle the end of the touch

// From now on, `node` is called before the node with the focus. This is how a list notices that a press on
// one of its buttons has become a drag. Watchers are called in the order of registration, but a node in the
// same group as an earlier watcher, or deeper in that group, is called before it, such as a list in a list.
void watch(std::int64_t touchId, Node& node);

// Gives `node` the focus and removes all watchers. The other watchers get a cancelled touch.
void takeOver(std::int64_t touchId, Node& node);

// Allows several touches at the same time while the subscription exists. Otherwise, only one finger counts.
Subscription requestMultitouch();
bool isMultitouch();

// For the code that reads the device's input. `finger` is the device's number for the finger.
void press(std::int64_t finger, Point position);
void move(std::int64_t finger, Point position);
void release(std::int64_t finger, Point position);
void cancelAll();
Point positionOf(std::int64_t finger);  // current position; (0, 0) if the finger isn't down

Node* lastHandler();  // node that handled the last touch event; null if none did

}  // namespace Touches
