#include "zblibrary/scroll/StageSpawner.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "platform/Screen.h"
#include "zblibrary/core/ZBMath.h"

namespace {

// Returns a copy to iterate over, because listeners may change the list.
template <class T>
std::vector<WeakRef<T>> snapshotOf(const std::vector<std::unique_ptr<T>>& list) {
    std::vector<WeakRef<T>> all;
    for (const auto& each : list) all.emplace_back(*each);
    return all;
}

Rect screenExtendedBy(const Insets& offset) {
    const Rect& screen = Screen::geometry().visible;
    return {screen.x - offset.left, screen.y - offset.top, screen.width + offset.left + offset.right,
            screen.height + offset.top + offset.bottom};
}

}  // namespace

StageSpawner::StageSpawner(Params params) : group_(params.group) {
    setConfiguration(std::move(params.configuration));
}

void StageSpawner::setConfiguration(Configuration configuration) {
    clearBuffer();
    configuration_ = std::move(configuration);
    updateBuffer();
}

Rect StageSpawner::getInsertFrameAbsolute() const { return screenExtendedBy(configuration_.stageOffset); }

Rect StageSpawner::getRemoveFrameAbsolute() const {
    const Insets& offset = configuration_.stageOffset;
    const ExitOffsets& exit = configuration_.stageExitOffset;
    return screenExtendedBy({exit.left.value_or(offset.left), exit.top.value_or(offset.top),
                             exit.right.value_or(offset.right), exit.bottom.value_or(offset.bottom)});
}

Rect StageSpawner::getInsertFrame() const {
    return group_.toContent().inverse().boundsOf(getInsertFrameAbsolute());
}

Rect StageSpawner::getRemoveFrame() const {
    return group_.toContent().inverse().boundsOf(getRemoveFrameAbsolute());
}

bool StageSpawner::rectIsInFrame(const Rect& rect) const {
    return rectIntersectsRect(rect, getInsertFrameAbsolute());
}

bool StageSpawner::rectIsOutOfFrame(const Rect& rect) const {
    return !rectIntersectsRect(rect, getRemoveFrameAbsolute()) && !rectIsInFrame(rect);
}

Rect StageSpawner::rectOf(const Item& item) const {
    return item.node ? item.node->contentBounds() : getItemParamsRect(item.params);
}

WeakRef<StageSpawner::Planned> StageSpawner::addParamsToBuffer(StageItemParams params) {
    return *buffer_.emplace_back(std::make_unique<Planned>(std::move(params)));
}

void StageSpawner::removeParamsFromBuffer(const WeakRef<Planned>& planned) {
    if (planned) takeFromBuffer(*planned);
}

void StageSpawner::updateBuffer() {
    if (std::ssize(buffer_) >= configuration_.minimumBufferSize) return;
    const WeakRef<StageSpawner> self(this);
    ZBNotification::announce(*this, kStageNotification, StagePhase::kLowBuffer, nullptr, this);
    if (self) configuration_.addNewItemParamsToBuffer(*this);
}

std::unique_ptr<StageSpawner::Planned> StageSpawner::takeFromBuffer(const Planned& description) {
    const auto found = std::ranges::find(buffer_, &description, [](const auto& each) { return each.get(); });
    if (found == buffer_.end()) return nullptr;  // already taken: its item is being created at the moment
    auto taken = std::move(*found);
    buffer_.erase(found);
    return taken;
}

bool StageSpawner::shouldInsertItemWithParams(Planned& planned) {
    const StageItemParams& params = planned.params;
    if (!rectIsInFrame(getItemParamsRect(params))) return false;
    if (!params.triggerTick) return true;
    if (!planned.startingTick) planned.startingTick = tick_;
    return tick_ - *planned.startingTick >= *params.triggerTick;
}

bool StageSpawner::shouldRemoveItemParams(const StageItemParams& params) {
    return params.isRemovable && rectIsOutOfFrame(getItemParamsRect(params));
}

void StageSpawner::update(int tick) {
    const WeakRef<StageSpawner> self(this);
    tick_ = tick;
    removeItemsFromStage(std::exchange(itemsToRemove_, {}));
    if (!self) return;
    for (const WeakRef<Item>& item : snapshotOf(items_))
        if (item && shouldRemoveItem(*item)) removeItemFromStage(*item);
    if (self) updateBuffer();
    if (!self) return;
    for (const WeakRef<Planned>& description : snapshotOf(buffer_)) {
        if (!description) continue;
        if (configuration_.shouldAddItemOnUpdate && shouldInsertItemWithParams(*description))
            addItemFromBuffer(description);
        else if (shouldRemoveItemParams(description->params))
            takeFromBuffer(*description);
    }
}

void StageSpawner::addItemFromBuffer(const WeakRef<Planned>& planned) {
    if (!planned) return;
    if (const auto taken = takeFromBuffer(*planned)) addItemToStage(taken->params);
}

void StageSpawner::addItemToStage(const StageItemParams& params) {
    const WeakRef<StageSpawner> self(this);
    auto newItem = std::make_unique<Item>(params);
    newItem->node = addItem(newItem->params);
    if (!self) return;
    Item* const item = items_.emplace_back(std::move(newItem)).get();
    ZBNotification::announce(*this, kStageNotification, StagePhase::kAdd, item, this);
}

Node* StageSpawner::addItem(const StageItemParams& params) {
    const WeakRef<StageSpawner> self(this);
    auto node = params.newItem ? params.newItem() : nullptr;
    return self && node ? &group_.insert(std::move(node)) : nullptr;
}

void StageSpawner::removeItem(Item& item) {
    if (item.node) item.node->remove();
}

void StageSpawner::removeItemFromStage(const Item& item) {
    const auto find = [&] {
        return std::ranges::find(items_, &item, [](const auto& each) { return each.get(); });
    };
    if (find() == items_.end() || std::exchange((*find())->isLeaving, true)) return;
    const WeakRef<StageSpawner> self(this);
    ZBNotification::announce(*this, kStageNotification, StagePhase::kRemove, find()->get(), this);
    if (!self) return;
    const auto position = find();
    const std::unique_ptr<Item> removed = std::move(*position);
    items_.erase(position);
    removeItem(*removed);
    if (self)
        ZBNotification::announce(*this, kStageNotification, StagePhase::kDidRemove, removed.get(), this);
}

void StageSpawner::removeItemsFromStage(const std::vector<WeakRef<Item>>& items) {
    for (const WeakRef<Item>& item : items | std::views::reverse)
        if (item) removeItemFromStage(*item);
}

void StageSpawner::removeAllItemsFromStage() {
    const WeakRef<StageSpawner> self(this);
    removeItemsFromStage(snapshotOf(items_));
    if (!self) return;
    itemsToRemove_.clear();
    clearBuffer();
}

void StageSpawner::finish() {
    const WeakRef<StageSpawner> self(this);
    onFinishGuard_.runUnlessBusy([this] { configuration_.onFinish(*this); });
    if (self) removeAllItemsFromStage();
}
