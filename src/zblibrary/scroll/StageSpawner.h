// Streams the items of a scrolling world into a group and out of it. Descriptions wait in a buffer until the
// place of their trigger comes near the screen; items go when they have left it behind.
//
//     StageSpawner stage({.group = world, .configuration = {.minimumBufferSize = 1,
//                                                           .addNewItemParamsToBuffer = planNextWave}});
//     stage.update();  // whenever the world has moved
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/style/Insets.h"

struct StageItemParams {
    Rect trigger;                      // in the group's units; may be a mere point
    std::optional<int> triggerTick{};  // updates to wait from the first one that finds the trigger in frame
    bool isRemovable = false;          // dropped when it is out of frame before it was built
    Callback<std::unique_ptr<Node>()> newItem{};  // left out, or null: it shows nothing
};

// A listener, or a function of its configuration, may end it.
class StageSpawner : public Referable {
public:
    // Waits in the buffer.
    struct Planned : Referable {
        explicit Planned(StageItemParams description) : params(std::move(description)) {}
        const StageItemParams params;
        std::optional<int> startingTick;  // of the first update that found it in frame
    };

    // On the stage, made from its description.
    struct Item : Referable {
        explicit Item(StageItemParams description) : params(std::move(description)) {}
        const StageItemParams params;
        // Empty when it shows nothing, or has gone by itself: then it is where its trigger is.
        WeakRef<Node> node;
        bool isLeaving = false;  // and being told of
    };

    // Sides that are left out reach as far as the insert frame.
    struct ExitOffsets {
        std::optional<double> left;
        std::optional<double> top;
        std::optional<double> right;
        std::optional<double> bottom;
    };
    struct Configuration {
        bool shouldAddItemOnUpdate = true;  // see `setAddItemOnUpdate`
        int minimumBufferSize = 0;          // with fewer descriptions, the stage asks for more

        // How far the frames reach beyond the visible screen, in content units.
        Insets stageOffset = Insets::all(30);  // where items are built
        ExitOffsets stageExitOffset{};         // items outside of both are removed

        Callback<void(StageSpawner&)> addNewItemParamsToBuffer{};
        Callback<void(StageSpawner&)> onFinish{};
    };
    struct Params {
        Group& group;  // must outlive the stage
        Configuration configuration{};
    };
    explicit StageSpawner(Params params);

    void update() { update(tick_ + 1); }
    virtual void update(int tick);  // may also go back
    int tick() const { return tick_; }
    void finish();  // with all items and descriptions; the stage can be filled anew

    void setConfiguration(Configuration configuration);  // empties the buffer

    // Without new items for a while, as in a pause, all that is planned waits.
    void setAddItemOnUpdate(bool shouldAdd) { configuration_.shouldAddItemOnUpdate = shouldAdd; }

    WeakRef<Planned> addParamsToBuffer(StageItemParams params);
    void removeParamsFromBuffer(const WeakRef<Planned>& planned);  // nothing when it doesn't wait any more
    void clearBuffer() { buffer_.clear(); }
    void updateBuffer();  // asks for more when it is low
    size_t bufferSize() const { return buffer_.size(); }

    void addItemToStage(const StageItemParams& params);  // at once, wherever it is
    void addItemFromBuffer(const WeakRef<Planned>& planned);
    void removeItemOnUpdate(Item& item) { itemsToRemove_.emplace_back(item); }
    void removeItemFromStage(const Item& item);
    void removeItemsFromStage(const std::vector<WeakRef<Item>>& items);  // the last of them first
    void removeAllItemsFromStage();                                      // and all descriptions

    const std::vector<std::unique_ptr<Item>>& items() const { return items_; }  // the oldest first
    Item* firstItem() const { return items_.empty() ? nullptr : items_.front().get(); }
    Item* lastItem() const { return items_.empty() ? nullptr : items_.back().get(); }

    Rect getInsertFrameAbsolute() const;  // in content units
    Rect getRemoveFrameAbsolute() const;
    Rect getInsertFrame() const;  // in the group's units
    Rect getRemoveFrame() const;

    // All in content units.
    Rect getItemParamsRect(const StageItemParams& params) const {
        return group_.toContent().boundsOf(params.trigger);
    }
    bool rectIsInFrame(const Rect& rect) const;     // where items are built
    bool rectIsOutOfFrame(const Rect& rect) const;  // of both

protected:
    // What shows an item, put into the group; null when it shows nothing.
    virtual Node* addItem(const StageItemParams& params);
    virtual void removeItem(Item& item);
    virtual Rect rectOf(const Item& item) const;  // in content units

    // Asked by each update.
    virtual bool shouldInsertItemWithParams(Planned& planned);
    virtual bool shouldRemoveItemParams(const StageItemParams& params);  // that wait in the buffer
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

// The item is null when the buffer is low. `ZBNotification::listenFor` hears of one stage alone.
inline const Notification<StagePhase, StageSpawner::Item*, StageSpawner*> kStageNotification{"stage"};
