// Creates the items of a scrolling world when they come near the screen, and removes them when they have left
// it. A buffer contains the descriptions of future items. Each description has a trigger, a rectangle in the
// world. The item is created when its trigger comes near the screen.
//
//     StageSpawner stage({.group = world, .configuration = {.minimumBufferSize = 1,
//                                                           .addNewItemParamsToBuffer = planNextWave}});
//     stage.update();  // after each movement of the world
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/style/Insets.h"

// Describes an item that isn't created yet.
struct StageItemParams {
    // Area in local coordinates of the spawner's group. The item is created when the area is near the screen.
    Rect trigger;
    std::optional<int> triggerTick{};  // `update` ticks to wait after the trigger has come near the screen
    // True: `update` deletes the description if the trigger is far from the screen. So use this only if the
    // trigger is near the screen from the start.
    bool isRemovable = false;
    Callback<std::unique_ptr<Node>()> newItem{};  // creates the node of the item; may return null
};

// Listeners and callbacks may destroy the StageSpawner that calls them.
class StageSpawner : public Referable {
public:
    // An element of the buffer: the description of an item that isn't created yet.
    struct Planned : Referable {
        explicit Planned(StageItemParams description) : params(std::move(description)) {}
        const StageItemParams params;
        std::optional<int> startingTick;  // `triggerTick` is counted from this tick
    };

    struct Item : Referable {
        explicit Item(StageItemParams description) : params(std::move(description)) {}
        const StageItemParams params;
        // Null if the item has no node, or if other code has removed the node. An item is removed when its
        // node has left the screen or, without a node, when `params.trigger` has left the screen.
        WeakRef<Node> node;
        bool isLeaving = false;  // already being removed; listeners can't remove the item a second time
    };

    // Distances from the sides of the screen at which items are removed. Default and minimum:
    // `stageOffset`, the distances at which items are created.
    struct ExitOffsets {
        std::optional<double> left;
        std::optional<double> top;
        std::optional<double> right;
        std::optional<double> bottom;
    };
    struct Configuration {
        bool shouldAddItemOnUpdate = true;  // false: `update` creates no items, for example during a pause
        int minimumBufferSize = 0;          // if the buffer is smaller, `addNewItemParamsToBuffer` is called

        // The insert frame is the visible screen, extended by these distances in content units. Items are
        // created when their trigger touches the insert frame.
        Insets stageOffset = Insets::all(30);
        // The remove frame is the visible screen, extended by these distances. Items are removed when they
        // are outside both frames.
        ExitOffsets stageExitOffset{};

        Callback<void(StageSpawner&)> addNewItemParamsToBuffer{};
        Callback<void(StageSpawner&)> onFinish{};
    };
    struct Params {
        Group& group;  // must outlive this object
        Configuration configuration{};
    };
    explicit StageSpawner(Params params);

    void update() { update(tick_ + 1); }  // removes and creates items; each call is one tick
    virtual void update(int tick);        // the same, but sets the current tick to `tick`
    int tick() const { return tick_; }
    // Calls `onFinish`, removes all items and clears the buffer. The object can be used again afterwards.
    void finish();

    void setConfiguration(Configuration configuration);  // also clears the buffer and fills it again
    void setAddItemOnUpdate(bool shouldAdd) { configuration_.shouldAddItemOnUpdate = shouldAdd; }

    WeakRef<Planned> addParamsToBuffer(StageItemParams params);
    void removeParamsFromBuffer(const WeakRef<Planned>& planned);
    void clearBuffer() { buffer_.clear(); }
    void updateBuffer();  // calls `addNewItemParamsToBuffer` if the buffer is below its minimum size
    size_t bufferSize() const { return buffer_.size(); }

    // Creates an item at once. If the item is far from the screen, the next `update` removes it.
    void addItemToStage(const StageItemParams& params);
    void addItemFromBuffer(const WeakRef<Planned>& planned);
    void removeItemOnUpdate(Item& item) { itemsToRemove_.emplace_back(item); }
    void removeItemFromStage(const Item& item);
    void removeItemsFromStage(const std::vector<WeakRef<Item>>& items);
    void removeAllItemsFromStage();  // also clears the buffer of future items

    const std::vector<std::unique_ptr<Item>>& items() const { return items_; }  // the oldest first
    Item* firstItem() const { return items_.empty() ? nullptr : items_.front().get(); }
    Item* lastItem() const { return items_.empty() ? nullptr : items_.back().get(); }

    // `Configuration` explains the insert frame and the remove frame.
    Rect getInsertFrameAbsolute() const;  // in content units (see Screen.h)
    Rect getRemoveFrameAbsolute() const;  // in content units
    Rect getInsertFrame() const;          // in local coordinates of the group
    Rect getRemoveFrame() const;          // in local coordinates of the group

    // Returns the area, in content units, that must come near the screen before `update` creates the item.
    Rect getItemParamsRect(const StageItemParams& params) const {
        return group_.toContent().boundsOf(params.trigger);
    }
    // `rect` is in content units.
    bool rectIsInFrame(const Rect& rect) const;     // touches the insert frame
    bool rectIsOutOfFrame(const Rect& rect) const;  // outside the insert frame and the remove frame

protected:
    // Creates the node of an item and adds it to the group. Returns null if `newItem` creates no node.
    virtual Node* addItem(const StageItemParams& params);
    virtual void removeItem(Item& item);
    virtual Rect rectOf(const Item& item) const;  // in content units

    // Override these functions to change when `update` creates items, and when it removes items and the
    // descriptions of future items.
    virtual bool shouldInsertItemWithParams(Planned& planned);
    virtual bool shouldRemoveItemParams(const StageItemParams& params);
    virtual bool shouldRemoveItem(const Item& item) { return rectIsOutOfFrame(rectOf(item)); }

    Group& group() const { return group_; }

private:
    std::unique_ptr<Planned> takeFromBuffer(const Planned& description);

    Group& group_;
    Configuration configuration_;
    std::vector<std::unique_ptr<Planned>> buffer_;  // the oldest first
    std::vector<std::unique_ptr<Item>> items_;
    std::vector<WeakRef<Item>> itemsToRemove_;
    int tick_ = 0;
    ReentrancyGuard onFinishGuard_;
};

enum class StagePhase { kLowBuffer, kAdd, kRemove, kDidRemove };

// The item is null in the phase kLowBuffer. To receive the notifications of only one StageSpawner, use
// `ZBNotification::listenFor`.
inline const Notification<StagePhase, StageSpawner::Item*, StageSpawner*> kStageNotification{"stage"};
