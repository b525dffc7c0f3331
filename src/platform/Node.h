// The display tree: everything on the screen is a Node, and a Group owns the nodes in it.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Listeners.h"
#include "platform/Ref.h"
#include "platform/Touch.h"

class Group;
class Mask;
class Painter;

enum class Blend { kNormal, kAdditive };

class Node : public Referable {
public:
    Node() = default;
    ~Node() override;

    // Where the anchor lies in the parent, and how the node looks there. Free to change at any time.
    double x = 0;
    double y = 0;
    double xScale = 1;
    double yScale = 1;
    double rotation = 0;     // degrees, clockwise
    double alpha = 1;        // multiplies down the tree
    Color tint;              // multiplies the picture's colours, and down the tree
    Point anchor{0.5, 0.5};  // the point of the node's box that lies at x, y; 0 to 1
    bool visible = true;
    bool takesTouchesUnseen = false;  // an invisible area that can be tapped
    bool goesOn = false;  // it and what lies in it move on when a game pauses or cancels all tweens
    Blend blend = Blend::kNormal;

    // Answers whether it has handled the touch.
    Callback<bool(const Touch&)> onTouch;

    // For whoever follows the touches of a node that isn't his own: asked before `onTouch`, for as long as
    // the subscription lives. The touch is handled when any of them says so.
    Subscription listenToTouches(Callback<bool(const Touch&)> listener);

    bool hearsTouches() const;
    bool handleTouch(const Touch& touch);  // asks them all

    // A finger on it means nothing that lies beneath.
    void keepTouches() {
        onTouch = [](const Touch&) { return true; };
    }

    std::string name;  // for people and scripts who look at the tree

    // The box of what the node shows, in its own units.
    virtual Rect box() const = 0;

    double width() const { return box().width * xScale; }
    double height() const { return box().height * yScale; }
    void setWidth(double width);    // scales
    void setHeight(double height);  // scales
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
    Rect bounds() const { return toContent().around(box()); }  // in content units

    Group* parent() const { return parent_; }
    void toFront();
    void toBack();

    // Takes the node off the screen and out of reach of touches at once, and empties every Ref to it and to
    // what it holds. It is destroyed at the end of the frame, so a callback may remove the very button that
    // called it.
    void remove();
    bool isRemoved() const { return isRemoved_; }

    // Draws the node itself; the painter already stands in its own units.
    virtual void draw(Painter&) const {}

    // One word for what it is and what it says, for scripts that read the tree.
    virtual std::string_view kind() const = 0;
    virtual std::string_view caption() const { return {}; }

protected:
    virtual bool isAnchored() const { return true; }
    virtual bool isHit(Point local) const { return box().contains(local); }

    // It is being removed, or what it lies in: it can still be referred to.
    virtual void onRemove() {}

private:
    friend class Group;
    friend struct TouchPath;
    virtual void forgetAll();
    Group* parent_ = nullptr;
    bool isRemoved_ = false;                                          // or what it lies in
    std::unique_ptr<Listeners<const Touch&, bool&>> touchListeners_;  // made with the first one
};

// Placed by its own origin: its children lie around its x and y, whatever their box.
class Group : public Node {
public:
    std::unique_ptr<Mask> mask;  // limits what shows and what can be touched; see Mask.h

    Group();
    ~Group() override;

    // Creates a child on top of the others. A type that has one record of parameters can be given it in
    // braces.
    template <class T, class... Args>
    T& add(Args&&... args) {
        return insert(std::make_unique<T>(std::forward<Args>(args)...));
    }
    template <class T>
    T& add(typename T::Params params) {
        return insert(std::make_unique<T>(std::move(params)));
    }

    // At an index from the bottom, or on top.
    template <class T>
    T& insert(std::unique_ptr<T> child, int index = kOnTop) {
        T* node = child.get();
        place(std::move(child), index);
        return *node;
    }

    // Moves a node that already lies somewhere; it keeps its local values.
    void adopt(Node& child, int index = kOnTop);

    const std::vector<std::unique_ptr<Node>>& children() const { return children_; }
    void clear();  // removes every child

    Rect box() const override;
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "group"; }

    static constexpr int kOnTop = -1;

protected:
    bool isAnchored() const override { return false; }
    bool isHit(Point local) const override;

    // A child was removed, or went to another group.
    virtual void onChildLeft(Node&) {}

private:
    friend class Node;
    void forgetAll() override;
    void place(std::unique_ptr<Node> child, int index);
    std::unique_ptr<Node> take(const Node& child);

    std::vector<std::unique_ptr<Node>> children_;
};

// Placed as one: its anchor is a point of the box around its children.
class AnchoredGroup : public Group {
protected:
    bool isAnchored() const override { return true; }
};
