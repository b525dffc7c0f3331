#include "platform/Node.h"

#include <stdexcept>
#include <utility>

#include "platform/Frame.h"
#include "platform/Mask.h"
#include "platform/Painter.h"
#include "platform/Tween.h"

// If the node was destroyed without `remove`, ends its tweens without callbacks, because these may use the
// node.
Node::~Node() {
    if (!isRemoved_) Tween::endSilently(*this);
}

void Node::setWidth(double width) {
    const double natural = box().width;
    if (natural > 0) xScale = width / natural;
}

void Node::setHeight(double height) {
    const double natural = box().height;
    if (natural > 0) yScale = height / natural;
}

Transform Node::toParent() const {
    const Transform placed = Transform::placed({x, y}, rotation, xScale, yScale);
    if (!isAnchored()) return placed;
    const Rect bounds = box();
    return placed *
           Transform{1, 0, 0, 1, -bounds.x - anchor.x * bounds.width, -bounds.y - anchor.y * bounds.height};
}

Transform Node::toContent() const {
    Transform transform = toParent();
    for (const Group* group = parent_; group; group = group->parent_)
        transform = group->toParent() * transform;
    return transform;
}

Subscription Node::addTouchListener(Callback<bool(const Touch&)> listener) {
    if (!touchListeners_) touchListeners_ = std::make_unique<Listeners<const Touch&, bool&>>();
    return touchListeners_->add(
        [listener = std::move(listener)](const Touch& touch, bool& handled) { handled |= listener(touch); });
}

bool Node::hasTouchListeners() const { return onTouch || (touchListeners_ && !touchListeners_->isEmpty()); }

bool Node::handleTouch(const Touch& touch) {
    bool handled = false;
    if (touchListeners_) touchListeners_->emit(touch, handled);
    return (onTouch && onTouch(touch)) || handled;
}

void Node::toFront() {
    if (parent_) parent_->adopt(*this);
}

void Node::toBack() {
    if (parent_) parent_->adopt(*this, 0);
}

void Node::remove() {
    if (!parent_) return;
    markRemoved();
    if (!parent_) return;  // `onRemove` may have removed the node already
    Group& parent = *parent_;
    // The empty lambda below owns the node until the end of the frame. It needs a shared_ptr, because the
    // lambda must be copyable.
    std::shared_ptr<Node> removed = parent.detachChild(*this);
    Frame::atEnd([removed] {});
    parent.onChildRemoved(*removed);
}

void Node::markRemoved() {
    if (!std::exchange(isRemoved_, true)) onRemove();  // may call remove() on this node or its parent
    clearWeakRefs();
}

Group::Group() = default;
Group::~Group() = default;

Rect Group::box() const {
    Rect bounds;
    for (const auto& child : children_) bounds = unite(bounds, child->toParent().boundsOf(child->box()));
    return mask ? mask->clip(bounds) : bounds;
}

void Group::draw(Painter& painter) const {
    if (mask) painter.pushMask(mask->texture(), mask->transform());
    for (const auto& child : children_) painter.paint(*child);
    if (mask) painter.popMask();
}

// Ignores the bounding box, because a child may react to touches outside of its own box.
bool Group::isHit(Point local) const { return !mask || mask->isVisibleAt(local); }

void Group::adopt(Node& child, int index) {
    if (!child.parent_) throw std::invalid_argument("Group: the node to adopt has no parent");
    for (const Node* node = this; node; node = node->parent_)
        if (node == &child) throw std::invalid_argument("Group: a node can't be adopted by its own child");
    Group& oldParent = *child.parent_;
    insertAt(oldParent.detachChild(child), index);
    if (&oldParent != this) oldParent.onChildRemoved(child);
}

void Group::clear() {
    while (!children_.empty()) children_.back()->remove();
}

// Marks the group and its children as removed. A child may remove itself in `onRemove`, and the next child
// gets its index. So only increase the index if the same child is still there.
void Group::markRemoved() {
    Node::markRemoved();
    for (size_t i = 0; i < children_.size();) {
        const Node* child = children_[i].get();
        children_[i]->markRemoved();
        if (i < children_.size() && children_[i].get() == child) ++i;
    }
}

void Group::insertAt(std::unique_ptr<Node> child, int index) {
    if (!child) throw std::invalid_argument("Group: there is no node to insert");
    child->parent_ = this;
    const int count = static_cast<int>(children_.size());
    const int insertIndex = index == kOnTop ? count : std::clamp(index, 0, count);
    children_.insert(children_.begin() + insertIndex, std::move(child));
}

std::unique_ptr<Node> Group::detachChild(const Node& child) {
    const auto found =
        std::ranges::find_if(children_, [&](const auto& other) { return other.get() == &child; });
    std::unique_ptr<Node> detached = std::move(*found);
    children_.erase(found);
    detached->parent_ = nullptr;
    return detached;
}
