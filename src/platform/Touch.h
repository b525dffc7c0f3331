// A finger on the screen, or the mouse.
#pragma once

#include <cmath>
#include <cstdint>

#include "platform/Geometry.h"
#include "platform/Listeners.h"

class Node;

struct Touch {
    enum class Phase { kBegan, kMoved, kEnded, kCancelled };

    std::int64_t id = 0;  // never used before and never again
    Phase phase = Phase::kBegan;
    Point position;   // content units
    Point start;      // where the finger came down
    double time = 0;  // ms, frame clock
    double startTime = 0;

    // From where the finger came down.
    double distance() const { return std::hypot(position.x - start.x, position.y - start.y); }
    bool isOver() const { return phase == Phase::kEnded || phase == Phase::kCancelled; }
};

// Who hears of a touch: the topmost object under the finger first, each group after what lies in it, then
// what lies beneath, until one answers that it has handled the touch.
namespace Touches {

// From now on `node` is asked first about this touch, wherever the finger is. What it leaves unhandled goes
// on to the objects beneath it in the same dispatch. The last taker wins, and the one before hears that the
// touch is cancelled. The focus ends with the touch.
void setFocus(std::int64_t touchId, Node& node);
void releaseFocus(std::int64_t touchId);
Node* focusOf(std::int64_t touchId);  // null when nobody has it
bool isDown(std::int64_t touchId);    // false from its end on, whoever heard of that

// From now on `node` is asked about this touch before the node with the focus. So a list notices that a press
// on one of its buttons has become a drag. Of several watchers the first is asked first, but one within the
// parent of another, such as a list in a list, before that one.
void watch(std::int64_t touchId, Node& node);

// The focus for `node`, and an end of all watching: the watchers hear that the touch is cancelled.
void takeOver(std::int64_t touchId, Node& node);

// Several fingers count for as long as anybody holds a request; else only one at a time.
Subscription requestMultitouch();
bool isMultitouch();

// What a window does with its fingers; `finger` is the window's own number for it.
void press(std::int64_t finger, Point position);
void move(std::int64_t finger, Point position);
void release(std::int64_t finger, Point position);
void cancelAll();
Point positionOf(std::int64_t finger);  // where it is now; the origin when it is not down

Node* lastHandler();  // of whatever a finger did last; null when nobody wanted it

}  // namespace Touches
