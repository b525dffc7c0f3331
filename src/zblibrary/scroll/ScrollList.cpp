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
constexpr double kSlideTime = 250;     // ms

// Lies above the items, however many there are, and hears of every touch first.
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
    double size;    // along the list
    double offset;  // from its middle to the node's position
    double middle = 0;
    bool isPlaced = false;
    bool isBeingRemoved = false;  // shown until it has shrunk, and no item any more
    Tween slide{};                // on its way to where it belongs

    bool isItem() const { return !isHeader && !isBeingRemoved; }
};

// Knows where everything in it lies, so that a long list costs only what is seen of it.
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
        for (const bool isHeader : {false, true})  // which lies over items that reach under it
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

// From one border to the other; without them, where the item with the focus stands. What lies further on
// pushes nothing aside, neither a page nor a group around the list.
Rect ScrollList::box() const {
    if (entries_.empty()) return {};
    double start = along(center_) - largestSize_ / 2, length = largestSize_;
    if (const TableViewStyle& style = params_.style; style.minBorder && style.maxBorder) {
        start = *style.minBorder;
        length = std::max(*style.maxBorder - start, 0.0);
        // By places alone: a group that is placed by its middle would ask for this box to answer more.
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

// A list that is shorter than the way between the borders begins at the first. Where it ends is known only
// when all is built that would be seen.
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

// From where to where something is seen of the items, or soon will be, when they stand at `place`.
std::pair<double, double> ScrollList::visibleRangeAt(double position) const {
    const Rect& screen = Screen::geometry().visible;
    // Half a screen more: a new list doesn't know yet where its parent will stand.
    const double ahead = along({screen.width, screen.height}) / 2;
    return {fromContent(along({screen.x, screen.y}) - ahead) - position,
            fromContent(along({screen.right(), screen.bottom()}) + ahead) - position};
}

// --- Items

std::unique_ptr<ScrollList::Entry> ScrollList::createEntry(std::unique_ptr<Node> item, bool isHeader) {
    Node& node = items_->insert(std::move(item));
    // Measured where it has the focus, since a list in it ends at the screen's borders.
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
    ++nextToBuild_;  // also when this one can't be made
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

// Builds what will be near the screen once the items stand at `place`.
void ScrollList::buildAround(double position) {
    const auto [start, end] = visibleRangeAt(position);
    const size_t before = entries_.size();
    while (end_ < end && nextToBuild_ < params_.numItems) buildNext();
    while (begin_ > start && firstBuilt_ > 0) buildPrevious();
    if (entries_.size() > before) layOut();
}

// Gives every entry its place in the row; in a slide, the nodes arrive there later, except for `standing`.
void ScrollList::layOut(double slideTime, const Node* unanimated) {
    const TableViewStyle& style = params_.style;
    end_ = begin_;
    for (const auto& entry : entries_) {
        const double before = entry->middle;
        entry->middle = end_ + (entry->isHeader ? style.headerPreviousOffSet : style.gap) + entry->size / 2;
        end_ =
            entry->isHeader ? end_ + entry->size + style.headerNextOffSet : entry->middle + entry->size / 2;

        // An item that stands there or slides there already is left alone.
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

// Where the item stands, or where one of that place would: at the end of its section at the latest.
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
        ++firstBuilt_;  // whatever lies behind the new one counts from there by now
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

// Whoever removes an item, or takes it away, the others close up.
void ScrollList::removeEntry(const Node& item, double slideTime) {
    const size_t at = entryOf(item);
    if (at == entries_.size()) return;
    if (focused_.get() == &item) focused_ = {};
    // The item with the focus stays in the middle, and those ahead of it close up.
    if (!params_.style.disableFocus && focused_ && at < entryOf(*focused_))
        begin_ += params_.style.gap + entries_[at]->size;
    const auto gone = std::move(entries_[at]);
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(at));
    removeFromCount(*gone);
    if (gone->node->parent() == items_) gone->node->remove();
    layOut(slideTime);
    buildAround(itemsPosition());
    if (params_.style.disableFocus) {
        // The items slide up to the border, not the list, which a finger would stop on its way.
        const double distance = withinBorders(itemsPosition()) - itemsPosition();
        begin_ += distance;
        layOut(slideTime);
        scrollTween_ = {};
    } else if (const size_t closest = closestItem(); !focused_ && closest < entries_.size())
        focusOnItem(*entries_[closest]->node, slideTime);
}

// --- Focus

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
    if (focused_.get() == item)
        notify(focused_, true);  // else somebody has given it to another one meanwhile
}

void ScrollList::focusOnItem(int index, double time) {
    if (index < 0 || index >= params_.numItems) throw std::out_of_range(" Index out of bounds");
    buildUpTo(index);
    const size_t at = entryOf(index);  // nowhere when one before it could not be made
    if (at < entries_.size()) focusOnItem(*entries_[at]->node, time);
}

void ScrollList::focusOnItem(const Node& item, double time) {
    const size_t at = entryOf(item);
    if (at == entries_.size() || !entries_[at]->isItem() || focused_.get() == &item) return;
    Node* const node = entries_[at]->node;
    const double size = entries_[at]->size, middle = entries_[at]->middle;
    double target = along(center_) - middle;
    if (const TableViewStyle& style = params_.style; style.disableFocus) {
        // Whole, also where the focus point lies at a border.
        if (style.maxBorder) target = std::min(target, fromContent(*style.maxBorder) - middle - size / 2);
        if (style.minBorder) target = std::max(target, fromContent(*style.minBorder) - middle + size / 2);
        target = withinBorders(target);
    }
    scrollTo(target, time);
    setFocus(node);
}

// Of two at the same distance, the later one.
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

// The item itself when there is none.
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

// A flick that has not brought another item to the middle goes on to the neighbour all the same.
void ScrollList::snap(const Touch& touch) {
    size_t item = closestItem();
    if (item == entries_.size()) return;
    const double distance = along(touch.position - touch.start);
    if (touch.phase == Touch::Phase::kEnded && touch.time - touch.startTime < kMaxFlickTime &&
        std::abs(distance) > Drag::kMoveSensitivity && entries_[item]->node == lastFocused_.get())
        item = neighbourOf(item, distance < 0);
    focusOnItem(*entries_[item]->node, kFocusTime);
}

// --- Touches

// Up to the border and no further.
double ScrollList::drag(double step) {
    buildAround(itemsPosition() + step);
    const TableViewStyle& style = params_.style;
    if (step > 0 && style.minBorder)
        step = std::clamp(fromContent(*style.minBorder) - begin_ - itemsPosition(), 0.0, step);
    if (step < 0 && style.maxBorder)
        step = std::clamp(fromContent(*style.maxBorder) - end_ - itemsPosition(), step, 0.0);
    if (step == 0) return 0;  // what moves the list goes on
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
    if (focused_) setFocus(nullptr);  // which may stand anywhere by now
}

void ScrollList::alignWithMaxBorder() {
    if (!params_.style.maxBorder) return;
    buildUpTo(params_.numItems - 1);
    scrollTo(fromContent(*params_.style.maxBorder) - end_, 0);
    if (focused_) setFocus(nullptr);
}
