// The display tree: everything on the screen is a Node, and a Group owns the nodes in it.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Listeners.h"
#include "platform/Touch.h"
#include "platform/WeakRef.h"

class Group;
class Mask;
class Painter;

enum class Blend { kNormal, kAdditive };

class Node : public Referable {
public:
    Node() = default;
    ~Node() override;

    // x and y are the position of the node's anchor in the coordinates of its parent. Some nodes, such as
    // groups and lines, ignore `anchor`: x and y are then the position of the local origin. All these members
    // can be changed at any time.
    double x = 0;
    double y = 0;
    double xScale = 1;
    double yScale = 1;
    double rotation = 0;     // degrees, clockwise
    double alpha = 1;        // multiplied with the alpha of all parents
    Color tint;              // multiplied with the node's own colours and the tints of all parents
    Point anchor{0.5, 0.5};  // the point of the bounding box that is at x, y; {0, 0}: top left corner
    bool visible = true;
    bool touchableWhenInvisible = false;
    bool ignoresPauseAll = false;  // Tween::pauseAll and cancelAll skip tweens of this node and its children
    Blend blend = Blend::kNormal;

    // Called for touches on this node. Returns true if it has handled the touch, so that the nodes below
    // don't receive it.
    Callback<bool(const Touch&)> onTouch;

    // Adds a touch listener, for objects that don't own the node. All listeners are called before `onTouch`.
    // The touch is handled if at least one of these functions returns true.
    Subscription addTouchListener(Callback<bool(const Touch&)> listener);

    bool hasTouchListeners() const;
    bool handleTouch(const Touch& touch);  // calls the listeners and `onTouch`

    void blockTouches() {
        onTouch = [](const Touch&) { return true; };
    }

    std::string name;  // for scripts and warnings; names of screens are also used in analytics

    // Returns the bounding box in local coordinates, for layout and touches. The node may draw outside of it:
    // for example, half of an outline is outside.
    virtual Rect box() const = 0;

    double width() const { return box().width * xScale; }
    double height() const { return box().height * yScale; }
    void setWidth(double width);    // changes xScale
    void setHeight(double height);  // changes yScale
    void scaleTo(double scale) { xScale = yScale = scale; }
    void moveTo(Point position) {
        x = position.x;
        y = position.y;
    }
    Point position() const { return {x, y}; }

    Transform toParent() const;
    Transform toContent() const;
    Point contentToLocal(Point p) const { return toContent().inverse()(p); }
    Point localToContent(Point p) const { return toContent()(p); }
    Rect contentBounds() const { return toContent().boundsOf(box()); }  // bounding box in content units

    Group* parent() const { return parent_; }
    void toFront();
    void toBack();

    // Removes the node from the screen at once, and clears all WeakRefs to it and its children. The node is
    // destroyed at the end of the frame, so a callback may remove the button that called it.
    void remove();
    bool isRemoved() const { return isRemoved_; }

    // Draws the node. The painter already uses the node's local coordinates.
    virtual void draw(Painter&) const {}

    virtual std::string_view kind() const = 0;  // type of the node for ScriptPlayer, such as "picture"
    virtual std::string_view caption() const { return {}; }  // visible text, or the name of the picture

protected:
    virtual bool isAnchored() const { return true; }
    virtual bool isHit(Point local) const { return box().contains(local); }

    // Called when the node or one of its parents is removed. WeakRefs to the node are still valid.
    virtual void onRemove() {}

private:
    friend class Group;
    friend struct TouchPath;
    virtual void markRemoved();
    Group* parent_ = nullptr;
    bool isRemoved_ = false;                                          // also true if a parent was removed
    std::unique_ptr<Listeners<const Touch&, bool&>> touchListeners_;  // null until a listener is added
};

// x and y are the position of the group's local origin, not of its bounding box.
class Group : public Node {
public:
    std::unique_ptr<Mask> mask;  // limits what can be seen and touched; see Mask.h

    Group();
    ~Group() override;

    // Creates a child above the other children. If T has a struct `Params`, its members can be passed in
    // braces: add<Text>({.text = "Hi"}).
    template <class T, class... Args>
    T& add(Args&&... args) {
        return insert(std::make_unique<T>(std::forward<Args>(args)...));
    }
    template <class T>
    T& add(typename T::Params params) {
        return insert(std::make_unique<T>(std::move(params)));
    }

    // Inserts a child at this index; 0 is the bottom.
    template <class T>
    T& insert(std::unique_ptr<T> child, int index = kOnTop) {
        T* node = child.get();
        insertAt(std::move(child), index);
        return *node;
    }

    // Moves a node from its parent to this group. x and y stay the same, so if the groups have different
    // positions, the node moves on the screen.
    void adopt(Node& child, int index = kOnTop);

    const std::vector<std::unique_ptr<Node>>& children() const { return children_; }
    void clear();

    Rect box() const override;
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "group"; }

    static constexpr int kOnTop = -1;

protected:
    bool isAnchored() const override { return false; }
    bool isHit(Point local) const override;

    // Called after a child was removed from this group or moved to another one.
    virtual void onChildRemoved(Node&) {}

private:
    friend class Node;
    void markRemoved() override;
    void insertAt(std::unique_ptr<Node> child, int index);
    std::unique_ptr<Node> detachChild(const Node& child);

    std::vector<std::unique_ptr<Node>> children_;
};

// A group that uses `anchor`, which other groups ignore: x and y are the position of the anchor.
class AnchoredGroup : public Group {
protected:
    bool isAnchored() const override { return true; }
};
