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
    Point position;  // content units; see Screen.h
    Point start;
    double time = 0;  // ms on the frame clock
    double startTime = 0;

    double distance() const { return std::hypot(position.x - start.x, position.y - start.y); }
    bool isOver() const { return phase == Phase::kEnded || phase == Phase::kCancelled; }
};

// When a touch starts, moves or ends, the touch listeners of the nodes under the finger are called, from the
// topmost node to the lowest. A group comes after its children. If a listener returns true, the node has
// handled the touch, and the nodes below aren't called.
namespace Touches {

// Gives `node` the focus of this touch. Until the touch ends, `node` is called before the nodes under the
// finger, even if the finger leaves `node`. The node that had the focus before receives a cancelled touch.
void setFocus(std::int64_t touchId, Node& node);
void releaseFocus(std::int64_t touchId);
Node* focusOf(std::int64_t touchId);
bool isDown(std::int64_t touchId);  // already false while nodes handle the end of the touch

// Makes `node` a watcher of this touch: watchers are called before the node with the focus. For example, a
// list watches a press on one of its buttons, to notice when the press becomes a drag. If a watcher handles
// the end of the touch, the next watchers and the node with the focus receive a cancelled touch.
//
// Watchers are called in the order of registration. But of two nested lists, the inner one is called first.
void watch(std::int64_t touchId, Node& node);

// Gives `node` the focus. All watchers stop watching, and all except `node` receive a cancelled touch.
void takeOver(std::int64_t touchId, Node& node);

// Allows several touches at the same time while the subscription exists. Without a subscription, all fingers
// except the first are ignored.
Subscription requestMultitouch();
bool isMultitouch();

// The main loop and scripts call `press`, `move` and `release` when the player touches the screen. `finger`
// is the device's number for the finger.
void press(std::int64_t finger, Point position);
void move(std::int64_t finger, Point position);
void release(std::int64_t finger, Point position);
void cancelAll();                       // for example when a popup opens
Point positionOf(std::int64_t finger);  // current position; (0, 0) if the finger isn't down

Node* lastHandler();  // for ScriptPlayer: the node that handled the last touch event, or null

}  // namespace Touches
