// A row or column of items that a finger drags and flings. What lies in an item can be touched as anywhere
// else; a touch that becomes a drag is taken from it.
//
// An item keeps the room that it took when it came: one that has grown is best removed and added again.
//
// There are two kinds: one item has the focus and snaps to the middle; or the list glides freely between two
// borders. Items are counted from 0.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Optional.h"
#include "platform/Screen.h"
#include "platform/Tween.h"
#include "zblibrary/scroll/Drag.h"

struct TableViewStyle {
    enum class Orientation { kHorizontal, kVertical };
    Orientation orientation = Orientation::kVertical;
    double gap = 0;             // before each item; may be negative
    bool disableFocus = false;  // glides freely; needs the borders

    // Content coordinates that the ends of the list don't pass: left and right, or top and bottom. A list
    // begins there only when its parent lies at the origin; another one needs `alignWithMinBorder` once it
    // stands in its place.
    std::optional<double> minBorder;
    std::optional<double> maxBorder;

    std::string mask;                   // a picture that limits what shows
    std::optional<Point> maskPosition;  // left out: around the focus point

    double headerPreviousOffSet = 0;  // before the header of a section
    double headerNextOffSet = 0;      // after it

    double dragThreshold =
        Drag::kMoveSensitivity;    // units that a finger may move and still tap what lies in an item
    std::optional<Rect> dragArea;  // on which a finger drags the list, in its own units; left out: the items
};

class ScrollList : public Group {
public:
    // In a list with sections: which one, and where in it.
    struct ItemIndex {
        int index = 0;
        int section = 0;
        ItemIndex(int inSection, int ofSection = 0) : index(inSection), section(ofSection) {}
        operator int() const { return index; }  // for a list without sections
        friend bool operator==(const ItemIndex&, const ItemIndex&) = default;
    };

    struct Params {
        TableViewStyle style;
        int numItems = 0;
        Callback<std::unique_ptr<Node>(ItemIndex itemIndex)> itemCallback;  // once for each item
        Optional<Point> center;  // the focus point; left out: the middle of the content
        int initialFocus = 0;
        bool disableLazy = false;  // builds all items at once, not as they come near the screen

        // Of a list that is built at once: how many items follow each header.
        std::vector<int> sectionSizes;
        Callback<std::unique_ptr<Node>(int section)> sectionHeaderCallback;

        // An item has got the focus, or lost it. The first item gets it while the list is being made.
        Callback<void(Node& item, bool hasFocus)> onFocus;
    };
    explicit ScrollList(Params params);
    ~ScrollList() override;

    Rect box() const override;

    static constexpr double kFocusTime = 100;  // ms

    // Centres an item, as far as the borders allow, at once or over `time` ms. Of a list that glides freely
    // it is in view whole, also where the focus point lies at a border.
    void focusOnItem(int index, double time = 0);
    void focusOnItem(const Node& item, double time = kFocusTime);
    Node* getFocusedItem() const { return focused_.get(); }

    std::vector<Node*> getItems() const;  // those that are built, in order
    ItemIndex indexOf(const Node& item) const;

    Node* getItemUnder(Point inContent) const;  // or the header; null when there is none
    Node* getClosestItem() const;               // to the focus point

    void lockOnClosestItem();
    void lockOnNextItem(const Node& item, bool forward);  // stays where there is no other

    // Of a list that glides freely, as far as the borders allow: by a step, or as after a flick.
    void moveGroup(double distance);
    void startMovementWithSpeed(double speed) { drag_.fling(lengthwise(speed)); }  // units a ms
    void stopMovementWithSpeed() { drag_.stop(); }

    // The others make room, or close up, at once or in a slide. A place behind the last one means the end.
    // `itemCallback` is later called with indexes that count the new item.
    void addItemToList(ItemIndex itemIndex, std::unique_ptr<Node> item, bool animated = false);

    // An item may also remove itself, or go to another group. `animation` shows how it goes and must then
    // call back; left out, it shrinks.
    using Animation = Callback<void(Node& item, Callback<void()> onDone)>;
    void removeItemFromList(ItemIndex itemIndex, bool animated = false, Animation animation = {});

    void alignWithMinBorder();
    void alignWithMaxBorder();

private:
    struct Entry;
    class Items;

    double along(Point p) const { return isHorizontal_ ? p.x : p.y; }
    Point lengthwise(double distance) const {
        return isHorizontal_ ? Point{distance, 0} : Point{0, distance};
    }
    double& itemsPosition();                     // of all items, in the list
    double fromContent(double inContent) const;  // along the list
    double withinBorders(double position);
    bool fitsBetweenBorders() const;
    std::pair<double, double> visibleRangeAt(double position) const;

    std::unique_ptr<Entry> createEntry(std::unique_ptr<Node> item, bool isHeader = false);
    void raiseHeaders();  // they hear touches where they are seen, over items that reach under them
    void buildNext(ItemIndex itemIndex);
    void buildNext() { buildNext(nextToBuild_); }
    void buildPrevious();
    void buildUpTo(int index);
    void buildAround(double position);
    void layOut(double slideTime = 0, const Node* unanimated = nullptr);
    size_t entryOf(int index) const;  // in the whole list
    size_t entryAt(ItemIndex itemIndex) const;
    size_t entryOf(const Node& item) const;
    void removeFromCount(Entry& entry);  // for whoever asks for items or their number
    void removeEntry(const Node& item, double slideTime);

    void scrollTo(double target, double time);
    void setFocus(Node* item);
    size_t closestItem() const;
    size_t neighbourOf(size_t item, bool forward) const;
    void snap(const Touch& touch);

    double drag(double step);
    void endDrag(const Touch& touch);

    Params params_;
    const bool isHorizontal_;
    const Point center_;
    std::vector<std::unique_ptr<Entry>> entries_;  // headers too, in order
    int firstBuilt_ = 0;
    int nextToBuild_ = 0;
    double begin_ = 0;  // of the first entry and
    double end_ = 0;    // of the last one, among the items
    double largestSize_ = 0;
    Items* items_;
    DragAndFling drag_;
    std::vector<Tween> removalTweens_;  // items that are about to go

    WeakRef<Node> focused_;
    WeakRef<Node> lastFocused_;
    Tween scrollTween_;
};
