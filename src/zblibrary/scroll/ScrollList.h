// A scrolling row or column of items. Buttons in the items work as usual until a touch becomes a drag. By
// default, the list always stops with an item at the focus point (`Params::center`), and this item gets the
// focus. With `disableFocus`, the list glides freely between two borders. Items are numbered from 0.
//
// The size of an item is measured only once, when it is added. If it grows later, replace it by a new item.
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
    double gap = 0;             // space before each item; may be negative
    bool disableFocus = false;  // the list can stop between two items; needs `minBorder` and `maxBorder`

    // Ends of the visible list on the screen, in content units (see Screen.h): left and right, or top and
    // bottom. The player can scroll until the first item reaches `minBorder` or the last item `maxBorder`.
    //
    // The constructor assumes that the parent of the list is at the origin. If the parent has another
    // position, call `alignWithMinBorder` after you have positioned the parent.
    std::optional<double> minBorder;
    std::optional<double> maxBorder;

    std::string mask;                   // image that limits the visible area
    std::optional<Point> maskPosition;  // position of the mask; default: `ScrollList::Params::center`

    double headerPreviousOffSet = 0;  // moves the section headers along the list, but not the items
    double headerNextOffSet = 0;      // space after each section header, added to `gap`

    // In content units. A touch that moves further along the list scrolls it and presses no button.
    double dragThreshold = Drag::kMoveSensitivity;
    // Area in which touches drag the list, in local coordinates of the list. Default: the area of the items.
    std::optional<Rect> dragArea;
};

class ScrollList : public Group {
public:
    // Index of an item. In a list with sections, `index` counts only the items of `section`.
    struct ItemIndex {
        int index = 0;
        int section = 0;
        ItemIndex(int inSection, int ofSection = 0) : index(inSection), section(ofSection) {}
        operator int() const { return index; }  // without sections, an ItemIndex is just a number
        friend bool operator==(const ItemIndex&, const ItemIndex&) = default;
    };

    struct Params {
        TableViewStyle style;
        int numItems = 0;
        // Creates an item. Called only once for each item.
        Callback<std::unique_ptr<Node>(ItemIndex itemIndex)> itemCallback;
        Optional<Point> center;  // focus point: position of the focused item; default: centre of the screen
        int initialFocus = 0;
        bool disableLazy = false;  // builds all items at the start, not when they come near the screen

        // For lists with sections: the number of items in each section. These lists always build all items at
        // the start.
        std::vector<int> sectionSizes;
        Callback<std::unique_ptr<Node>(int section)> sectionHeaderCallback;

        // Called when an item gets or loses the focus. The constructor already calls it for the first focus.
        Callback<void(Node& item, bool hasFocus)> onFocus;
    };
    explicit ScrollList(Params params);
    ~ScrollList() override;

    Rect box() const override;

    static constexpr double kFocusTime = 100;  // ms; how long the list scrolls to the focused item

    // Gives an item the focus and scrolls it to `Params::center` in `time` ms. With `disableFocus`, scrolls
    // only as far as the borders allow.
    void focusOnItem(int index, double time = 0);
    void focusOnItem(const Node& item, double time = kFocusTime);
    Node* getFocusedItem() const { return focused_.get(); }

    std::vector<Node*> getItems() const;  // only items that are already built, in order
    ItemIndex indexOf(const Node& item) const;

    Node* getItemUnder(Point inContent) const;  // returns the item or header at this point, or null
    Node* getClosestItem() const;               // closest to the focus point; null if there are no items

    void lockOnClosestItem();
    // Gives the focus to the item after `item`, or before `item` if `forward` is false. Does nothing if there
    // is no such item.
    void lockOnNextItem(const Node& item, bool forward);

    // For lists with `disableFocus`: scrolls by `distance`, but not beyond the borders.
    void moveGroup(double distance);
    // For lists with `disableFocus`: glides as after a flick. `speed` is in units per ms.
    void startMovementWithSpeed(double speed) { drag_.fling(lengthwise(speed)); }
    void stopMovementWithSpeed() { drag_.stop(); }

    // Adds an item, and gives it the focus unless `disableFocus` is set. If `animated` is true, the items
    // after it slide to their new positions. Update your own data first: `itemCallback` may be called for
    // items that aren't built yet, and then receives their new indexes.
    void addItemToList(ItemIndex itemIndex, std::unique_ptr<Node> item, bool animated = false);

    // Removes an item, and the other items close the gap. If `animated` is true, the item shrinks first. To
    // replace this effect, pass an `animation`, which must call `onDone` at its end. Instead of calling this
    // function, you can also remove the item by `Node::remove`, or move it to another group.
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
    double& itemsPosition();                     // position of `items_` in the scroll direction
    double fromContent(double inContent) const;  // converts an x or y from content to local coordinates
    double withinBorders(double position);
    bool fitsBetweenBorders() const;
    std::pair<double, double> visibleRangeAt(double position) const;

    std::unique_ptr<Entry> createEntry(std::unique_ptr<Node> item, bool isHeader = false);
    void raiseHeaders();  // moves the headers in front of the items, because they may overlap
    void buildNext(ItemIndex itemIndex);
    void buildNext() { buildNext(nextToBuild_); }
    void buildPrevious();
    void buildUpTo(int index);
    void buildAround(double position);
    void layOut(double slideTime = 0, const Node* unanimated = nullptr);
    size_t entryOf(int index) const;  // returns an index in `entries_`; `index` counts items, not headers
    size_t entryAt(ItemIndex itemIndex) const;
    size_t entryOf(const Node& item) const;
    void removeFromCount(Entry& entry);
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
    std::vector<std::unique_ptr<Entry>> entries_;  // items and headers, in order
    int firstBuilt_ = 0;
    int nextToBuild_ = 0;
    // Start and end of the entries that are built, relative to `items_`. `begin_` includes the gap before the
    // first of them.
    double begin_ = 0;
    double end_ = 0;
    double largestSize_ = 0;
    Items* items_;
    DragAndFling drag_;
    std::vector<Tween> removalTweens_;  // shrink the items that are being removed

    WeakRef<Node> focused_;
    WeakRef<Node> lastFocused_;
    Tween scrollTween_;
};
