#include "platform/Wheel.h"

#include <utility>

#include "platform/Stage.h"
#include "platform/TouchPath.h"

namespace Wheel {

namespace {

Listeners<const Node*, bool> listeners;  // arguments: the node under the pointer; true for a turn forward

bool isIn(const Node* node, const Node* group) {
    while (node && node != group) node = node->parent();
    return node;
}

}  // namespace

Subscription listen(Node& node, Callback<void(bool)> listener) {
    return listeners.add(
        [owner = WeakRef<Node>(node), listener = std::move(listener)](auto* under, bool forward) {
            if (owner && isIn(under, owner.get())) listener(forward);
        });
}

void turn(Point pointer, bool forward) {
    TouchPath path;
    path.collect(Stage::root(), pointer);
    if (!path.nodes.empty()) listeners.emit(path.nodes.front().get(), forward);
}

}  // namespace Wheel
