#include "zblibrary/scroll/ScrollList.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>
#include <utility>

#include "platform/Mask.h"
#include "platform/Painter.h"
#include "platform/Sweep.h"
#include "platform/TouchArea.h"

namespace {

constexpr double kMaxFlickTime = 500;  // ms; a longer touch is no flick
constexpr double kSlideTime = 250;     // ms; for items that slide to a new position or are being removed

// Receives the touches that drag the list. Lies in front of the items, and covers all of them, or `area` if
// it is set.
class DragArea : public TouchArea {
public:
    DragArea(const Group& items, const std::optional<Rect>& area)
        : TouchArea({}), items_(items), area_(area) {}
    Rect box() const override { return area_.value_or(items_.toParent().boundsOf(items_.box())); }

private:
    const Group& items_;
    const std::optional<Rect> area_;
};

}  // namespace

struct ScrollList::Entry {
    Node* node;
    bool isHeader;
    double size;    // width in a horizontal list, height in a vertical one
    double offset;  // from the middle of the entry to the node's position
    double middle = 0;
    bool isPlaced = false;
    bool isBeingRemoved = false;  // still visible during its animation, but no longer an item
    Tween slide{};                // moves the node to its new position in the list

    bool isItem() const { return !isHeader && !isBeingRemoved; }
};

// Contains the items and headers. Draws only the visible ones, and calculates its box without measuring them,
// so that long lists are fast.
class ScrollList::Items : public Group {
public:
    explicit Items(ScrollList& list) : list_(list) {}

    Rect box() const override {
        const double length = list_.end_ - list_.begin_;
        return list_.isHorizontal_ ? Rect{list_.begin_, acrossFrom_, length, acrossTo_ - acrossFrom_}
                                   : Rect{acrossFrom_, list_.begin_, acrossTo_ - acrossFrom_, length};
    }

    void draw(Painter& painter) const override {
        const auto [start, end] = list_.visibleRangeAt(list_.along(position()));
        for (const bool isHeader : {false, true})  // draw headers last, in front of items that overlap them
            for (const auto& entry : list_.entries_)
                if (entry->isHeader == isHeader && entry->middle + entry->size / 2 > start &&
                    entry->middle - entry->size / 2 < end)
                    painter.paint(*entry->node);
    }

    void includeWidthOf(const Rect& item) {
        acrossFrom_ = std::min(acrossFrom_, list_.isHorizontal_ ? item.y : item.x);
        acrossTo_ = std::max(acrossTo_, list_.isHorizontal_ ? item.bottom() : item.right());
    }

protected:
    void onChildRemoved(Node& item) override { list_.removeEntry(item, 0); }

private:
    ScrollList& list_;
    double acrossFrom_ = 0;
    double acrossTo_ = 0;
};

ScrollList::ScrollList(Params params)
    : params_(std::move(params)),
      isHorizontal_(params_.style.orientation == TableViewStyle::Orientation::kHorizontal),
      center_(params_.center.value_or(Point{Screen::content().width, Screen::content().height} * 0.5)),
      items_(&insert(std::make_unique<Items>(*this))),
      drag_({.area = add<DragArea>(*items_, params_.style.dragArea),
             .dragThreshold = params_.style.dragThreshold,
             .constrainDelta = [this](Point delta) { return lengthwise(along(delta)); },
             .scrollBy = [this](Point step) { return lengthwise(drag(along(step))); },
             .onEnd = [this](const Touch& touch) { endDrag(touch); }}) {
    if (!params_.itemCallback)
        throw std::invalid_argument("Error: missing input arguments! ScrollList: itemCallback");
    if (!params_.sectionSizes.empty() && !params_.sectionHeaderCallback)
        throw std::invalid_argument("Error: missing input arguments! ScrollList: sectionHeaderCallback");
    items_->moveTo(center_);
    if (!params_.style.mask.empty() && (mask = Mask::load(params_.style.mask))) {
        const Point middle = params_.style.maskPosition.value_or(center_);
        mask->x = middle.x;
        mask->y = middle.y;
    }

    const std::vector<int>& sections = params_.sectionSizes;
    if (!sections.empty()) params_.numItems = std::accumulate(sections.begin(), sections.end(), 0);
    const int focus = std::clamp(params_.initialFocus, 0, std::max(params_.numItems - 1, 0));
    if (!sections.empty()) {
        for (size_t section = 0; section < sections.size(); ++section) {
            const int number = static_cast<int>(section);
            entries_.push_back(createEntry(params_.sectionHeaderCallback(number), true));
            for (int i = 0; i < sections[section]; ++i) buildNext({i, number});
        }
        raiseHeaders();
    } else if (params_.disableLazy) {
        while (nextToBuild_ < params_.numItems) buildNext();
    } else {
        firstBuilt_ = nextToBuild_ = focus;
    }
    layOut();
    if (params_.numItems > 0) focusOnItem(focus);
}

ScrollList::~ScrollList() = default;

// Returns the area between `minBorder` and `maxBorder`. If one of them isn't set, returns an area around
// `center_` that is as long as the largest item. Don't return the box of all items: it is much larger than
// the visible list, so a group that contains the list couldn't be centred correctly.
Rect ScrollList::box() const {
    if (entries_.empty()) return {};
    double start = along(center_) - largestSize_ / 2, length = largestSize_;
    if (const TableViewStyle& style = params_.style; style.minBorder && style.maxBorder) {
        start = *style.minBorder;
        length = std::max(*style.maxBorder - start, 0.0);
        // Don't use `fromContent` here. If a parent is an AnchoredGroup, `fromContent` calls this function,
        // and the recursion would be endless.
        for (const Node* node = this; node; node = node->parent()) start -= along(node->position());
    }
    const Rect itemsRect = items_->toParent().boundsOf(items_->box());
    const Rect rect = isHorizontal_ ? Rect{start, itemsRect.y, length, itemsRect.height}
                                    : Rect{itemsRect.x, start, itemsRect.width, length};
    return mask ? mask->clip(rect) : rect;
}

double& ScrollList::itemsPosition() { return isHorizontal_ ? items_->x : items_->y; }

double ScrollList::fromContent(double inContent) const {
    return along(contentToLocal({inContent, inContent}));
}

// Limits a position of the group `items_`, so that the list leaves no gap at the borders. A list that is too
// short starts at `minBorder`. `begin_` and `end_` only include items that exist, so `buildAround` must
// create the items near the screen before each limit is calculated.
double ScrollList::withinBorders(double position) {
    const TableViewStyle& style = params_.style;
    buildAround(position);
    if (style.maxBorder) position = std::max(position, fromContent(*style.maxBorder) - end_);
    buildAround(position);
    if (style.minBorder) position = std::min(position, fromContent(*style.minBorder) - begin_);
    return position;
}

bool ScrollList::fitsBetweenBorders() const {
    const auto& [first, last] = std::pair(params_.style.minBorder, params_.style.maxBorder);
    return first && last && end_ - begin_ <= fromContent(*last) - fromContent(*first);
}

// Returns the start and end of the part of the list that is visible when `items_` is at `position`, with a
// margin on each side. The result is relative to `position`.
std::pair<double, double> ScrollList::visibleRangeAt(double position) const {
    const Rect& screen = Screen::geometry().visible;
    // The margin is half a screen, because the parent of a new list may still move to its final position.
    // Without the margin, a part of the screen could be empty then.
    const double ahead = along({screen.width, screen.height}) / 2;
    return {fromContent(along({screen.x, screen.y}) - ahead) - position,
            fromContent(along({screen.right(), screen.bottom()}) + ahead) - position};
}

std::unique_ptr<ScrollList::Entry> ScrollList::createEntry(std::unique_ptr<Node> item, bool isHeader) {
    Node& node = items_->insert(std::move(item));
    // Measure each item with `items_` at the same position. The item may contain another ScrollList, whose
    // box depends on its position on the screen.
    const double before = std::exchange(itemsPosition(), along(center_));
    const Rect box = node.toParent().boundsOf(node.box());
    itemsPosition() = before;
    items_->includeWidthOf(box);
    const double size = isHorizontal_ ? box.width : box.height;
    largestSize_ = std::max(largestSize_, size);
    return std::make_unique<Entry>(Entry{.node = &node,
                                         .isHeader = isHeader,
                                         .size = size,
                                         .offset = along(node.position()) - along(box.center())});
}

void ScrollList::raiseHeaders() {
    for (const auto& entry : entries_)
        if (entry->isHeader) entry->node->toFront();
}

void ScrollList::buildNext(ItemIndex itemIndex) {
    ++nextToBuild_;  // first, so that the item is skipped if the callback throws
    entries_.push_back(createEntry(params_.itemCallback(itemIndex)));
    end_ += params_.style.gap + entries_.back()->size;
}

void ScrollList::buildPrevious() {
    entries_.insert(entries_.begin(), createEntry(params_.itemCallback(--firstBuilt_)));
    entries_.front()->node->toBack();
    begin_ -= params_.style.gap + entries_.front()->size;
}

void ScrollList::buildUpTo(int index) {
    while (nextToBuild_ <= index && nextToBuild_ < params_.numItems) buildNext();
    while (firstBuilt_ > index && firstBuilt_ > 0) buildPrevious();
    layOut();
}

// Builds the items that will be near the screen when `items_` has moved to `position`.
void ScrollList::buildAround(double position) {
    const auto [start, end] = visibleRangeAt(position);
    const size_t before = entries_.size();
    while (end_ < end && nextToBuild_ < params_.numItems) buildNext();
    while (begin_ > start && firstBuilt_ > 0) buildPrevious();
    if (entries_.size() > before) layOut();
}

// Calculates the positions of all entries and moves their nodes there. With a `slideTime`, all nodes except
// `unanimated` slide there.
void ScrollList::layOut(double slideTime, const Node* unanimated) {
    const TableViewStyle& style = params_.style;
    end_ = begin_;
    for (const auto& entry : entries_) {
        const double before = entry->middle;
        entry->middle = end_ + (entry->isHeader ? style.headerPreviousOffSet : style.gap) + entry->size / 2;
        end_ =
            entry->isHeader ? end_ + entry->size + style.headerNextOffSet : entry->middle + entry->size / 2;

        // Skip nodes that are already at this position, or sliding to it.
        if (std::exchange(entry->isPlaced, true) && entry->middle == before) continue;
        Node& node = *entry->node;
        const double target = entry->middle + entry->offset;
        entry->slide = {};
        if (slideTime > 0 && &node != unanimated) {
            Tween::Params slide{.time = slideTime, .completesOnCancelAll = true};
            (isHorizontal_ ? slide.x : slide.y) = target;
            entry->slide = Tween::to(node, std::move(slide));
        } else {
            (isHorizontal_ ? node.x : node.y) = target;
        }
    }
}

size_t ScrollList::entryOf(int index) const {
    int items = index - firstBuilt_;
    for (size_t i = 0; i < entries_.size(); ++i)
        if (entries_[i]->isItem() && items-- == 0) return i;
    return entries_.size();
}

size_t ScrollList::entryOf(const Node& item) const {
    const auto found =
        std::ranges::find_if(entries_, [&](const auto& entry) { return entry->node == &item; });
    return static_cast<size_t>(found - entries_.begin());
}

std::vector<Node*> ScrollList::getItems() const {
    std::vector<Node*> items;
    for (const auto& entry : entries_)
        if (entry->isItem()) items.push_back(entry->node);
    return items;
}

// Returns the index of the item in `entries_`, or the end of its section or list if `itemIndex` is too large.
size_t ScrollList::entryAt(ItemIndex itemIndex) const {
    size_t at = 0;
    for (int header = -1; !params_.sectionSizes.empty() && header < itemIndex.section && at < entries_.size();
         ++at)
        if (entries_[at]->isHeader) ++header;
    int before = itemIndex.index - firstBuilt_;
    while (at < entries_.size() && !entries_[at]->isHeader && (before > 0 || entries_[at]->isBeingRemoved))
        before -= entries_[at++]->isItem();
    return at;
}

ScrollList::ItemIndex ScrollList::indexOf(const Node& item) const {
    ItemIndex itemIndex{firstBuilt_, params_.sectionSizes.empty() ? 0 : -1};
    for (const auto& entry : entries_) {
        if (entry->node == &item) break;
        if (entry->isHeader) ++itemIndex.section;
        itemIndex.index = entry->isHeader ? 0 : itemIndex.index + entry->isItem();
    }
    return itemIndex;
}

Node* ScrollList::getItemUnder(Point inContent) const {
    for (const bool isHeader : {false, true})
        for (const auto& entry : entries_)
            if (entry->isHeader == isHeader && entry->node->contentBounds().contains(inContent))
                return entry->node;
    return nullptr;
}

void ScrollList::addItemToList(ItemIndex itemIndex, std::unique_ptr<Node> item, bool animated) {
    if (params_.sectionSizes.empty()) {
        itemIndex.index = std::clamp(itemIndex.index, 0, params_.numItems);
        while (nextToBuild_ < itemIndex.index) buildNext();
    }
    ++params_.numItems;
    ++nextToBuild_;
    if (itemIndex.index < firstBuilt_) {
        // Build the items between the new item and the first built one. `itemCallback` must receive their new
        // indexes, which are higher by one.
        ++firstBuilt_;
        while (firstBuilt_ > itemIndex.index + 1) buildPrevious();
        --firstBuilt_;
    }
    const size_t at = entryAt(itemIndex);
    auto entry = createEntry(std::move(item));
    raiseHeaders();
    Node& node = *entry->node;
    entries_.insert(entries_.begin() + static_cast<std::ptrdiff_t>(at), std::move(entry));
    layOut(animated ? kSlideTime : 0, &node);
    if (!params_.style.disableFocus) focusOnItem(node, 0);
}

void ScrollList::removeItemFromList(ItemIndex itemIndex, bool animated, Animation animation) {
    const bool isAhead = itemIndex.index < firstBuilt_, isBehind = itemIndex.index >= nextToBuild_;
    if (itemIndex.index >= 0 && itemIndex.index < params_.numItems &&
        (isAhead || isBehind)) {  // not built yet
        --params_.numItems;
        firstBuilt_ -= isAhead;
        nextToBuild_ -= isAhead;
        return;
    }
    const size_t at = entryAt(itemIndex);
    if (at == entries_.size() || entries_[at]->isHeader || indexOf(*entries_[at]->node) != itemIndex) return;
    Node& item = *entries_[at]->node;
    if (focused_.get() == &item) focused_ = {};
    if (!animated) return item.remove();
    removeFromCount(*entries_[at]);
    const auto end = [list = WeakRef<ScrollList>(this), gone = WeakRef<Node>(item)] {
        if (list && gone) list->removeEntry(*gone, kSlideTime);
    };
    if (animation) return animation(item, end);
    sweep(removalTweens_, [](const Tween& tween) { return tween.isOver(); });
    removalTweens_.push_back(Tween::to(item, {.xScale = 0, .yScale = 0, .time = kSlideTime, .onStop = end}));
}

void ScrollList::removeFromCount(Entry& entry) {
    if (!entry.isItem()) return;
    entry.isBeingRemoved = true;
    --params_.numItems;
    --nextToBuild_;
}

// Removes the entry of an item and closes the gap. Also called if other code has removed the item or moved it
// to another group.
void ScrollList::removeEntry(const Node& item, double slideTime) {
    const size_t at = entryOf(item);
    if (at == entries_.size()) return;
    if (focused_.get() == &item) focused_ = {};
    // If the gap is before the focused item, close it by moving the items before the gap. Then the focused
    // item stays at `center_`.
    if (!params_.style.disableFocus && focused_ && at < entryOf(*focused_))
        begin_ += params_.style.gap + entries_[at]->size;
    const auto gone = std::move(entries_[at]);
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(at));
    removeFromCount(*gone);
    if (gone->node->parent() == items_) gone->node->remove();
    layOut(slideTime);
    buildAround(itemsPosition());
    if (params_.style.disableFocus) {
        // If there is a gap at a border now, close it by moving each item, not the group `items_`. The player
        // moves this group when dragging, which would stop its animation half-way.
        const double distance = withinBorders(itemsPosition()) - itemsPosition();
        begin_ += distance;
        layOut(slideTime);
        scrollTween_ = {};
    } else if (const size_t closest = closestItem(); !focused_ && closest < entries_.size())
        focusOnItem(*entries_[closest]->node, slideTime);
}

void ScrollList::scrollTo(double target, double time) {
    drag_.stop();
    scrollTween_ = {};
    buildAround(target);
    if (time > 0) {
        Tween::Params move{.time = time, .easing = Easing::outQuad, .completesOnCancelAll = true};
        (isHorizontal_ ? move.x : move.y) = target;
        scrollTween_ = Tween::to(*items_, std::move(move));
    } else {
        itemsPosition() = target;
    }
}

void ScrollList::setFocus(Node* item) {
    const auto notify = [this](const WeakRef<Node>& node, bool hasFocus) {
        if (node) params_.onFocus(*node, hasFocus);
    };
    if (focused_) lastFocused_ = focused_;
    notify(std::exchange(focused_, WeakRef<Node>(item)), false);
    if (focused_.get() == item) notify(focused_, true);  // the first callback may have changed the focus
}

void ScrollList::focusOnItem(int index, double time) {
    if (index < 0 || index >= params_.numItems) throw std::out_of_range(" Index out of bounds");
    buildUpTo(index);
    // If `itemCallback` has thrown for an item, later items have moved up, and the last index has no item.
    const size_t at = entryOf(index);
    if (at < entries_.size()) focusOnItem(*entries_[at]->node, time);
}

void ScrollList::focusOnItem(const Node& item, double time) {
    const size_t at = entryOf(item);
    if (at == entries_.size() || !entries_[at]->isItem() || focused_.get() == &item) return;
    Node* const node = entries_[at]->node;
    const double size = entries_[at]->size, middle = entries_[at]->middle;
    double target = along(center_) - middle;
    if (const TableViewStyle& style = params_.style; style.disableFocus) {
        // Keep the whole item between the borders, even if `center_` is close to one of them.
        if (style.maxBorder) target = std::min(target, fromContent(*style.maxBorder) - middle - size / 2);
        if (style.minBorder) target = std::max(target, fromContent(*style.minBorder) - middle + size / 2);
        target = withinBorders(target);
    }
    scrollTo(target, time);
    setFocus(node);
}

// Returns the index in `entries_` of the item that is closest to `center_`. Of two equally close items, the
// later one counts.
size_t ScrollList::closestItem() const {
    const double middle = along(center_) - along(items_->position());
    size_t closest = entries_.size();
    double distance = 0;
    for (size_t i = 0; i < entries_.size(); ++i) {
        const double each = std::abs(entries_[i]->middle - middle);
        if (!entries_[i]->isItem() || (closest < entries_.size() && each > distance)) continue;
        closest = i;
        distance = each;
    }
    return closest;
}

Node* ScrollList::getClosestItem() const {
    const size_t item = closestItem();
    return item < entries_.size() ? entries_[item]->node : nullptr;
}

void ScrollList::lockOnClosestItem() {
    if (const Node* item = getClosestItem()) focusOnItem(*item, kFocusTime);
}

// Returns the index of the next item in this direction, or `item` if there is none.
size_t ScrollList::neighbourOf(size_t item, bool forward) const {
    const auto step = static_cast<size_t>(forward ? 1 : -1);
    size_t next = item + step;
    while (next < entries_.size() && !entries_[next]->isItem()) next += step;
    return next < entries_.size() ? next : item;
}

void ScrollList::lockOnNextItem(const Node& item, bool forward) {
    const size_t at = entryOf(item);
    if (at == entries_.size()) return;
    if (const size_t next = neighbourOf(at, forward); next != at)
        focusOnItem(*entries_[next]->node, kFocusTime);
}

// Focuses the item that is closest to `center_`. If this is still the last focused item, a flick moves the
// focus to the neighbour.
void ScrollList::snap(const Touch& touch) {
    size_t item = closestItem();
    if (item == entries_.size()) return;
    const double distance = along(touch.position - touch.start);
    if (touch.phase == Touch::Phase::kEnded && touch.time - touch.startTime < kMaxFlickTime &&
        std::abs(distance) > Drag::kMoveSensitivity && entries_[item]->node == lastFocused_.get())
        item = neighbourOf(item, distance < 0);
    focusOnItem(*entries_[item]->node, kFocusTime);
}

// Scrolls by `step`, but not beyond the borders. Returns the distance that the list has moved.
double ScrollList::drag(double step) {
    buildAround(itemsPosition() + step);
    const TableViewStyle& style = params_.style;
    if (step > 0 && style.minBorder)
        step = std::clamp(fromContent(*style.minBorder) - begin_ - itemsPosition(), 0.0, step);
    if (step < 0 && style.maxBorder)
        step = std::clamp(fromContent(*style.maxBorder) - end_ - itemsPosition(), step, 0.0);
    if (step == 0) return 0;  // don't stop a running scroll animation
    scrollTween_ = {};
    itemsPosition() += step;
    if (focused_) setFocus(nullptr);
    return step;
}

void ScrollList::endDrag(const Touch& touch) {
    if (!params_.style.disableFocus || fitsBetweenBorders()) drag_.stop();
    if (!params_.style.disableFocus && !focused_) snap(touch);
}

void ScrollList::moveGroup(double distance) {
    buildAround(itemsPosition() + distance);
    if (fitsBetweenBorders()) return;
    itemsPosition() = withinBorders(itemsPosition() + distance);
    if (focused_) setFocus(nullptr);
}

void ScrollList::alignWithMinBorder() {
    if (!params_.style.minBorder) return;
    buildUpTo(0);
    scrollTo(fromContent(*params_.style.minBorder) - begin_, 0);
    if (focused_) setFocus(nullptr);  // the focused item may have left `center_`
}

void ScrollList::alignWithMaxBorder() {
    if (!params_.style.maxBorder) return;
    buildUpTo(params_.numItems - 1);
    scrollTo(fromContent(*params_.style.maxBorder) - end_, 0);
    if (focused_) setFocus(nullptr);
}
