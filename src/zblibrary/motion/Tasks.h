// The timers or tweens that an object has running, some of them under a name. They end with it.
//
//     timers.start("blink", {.duration = 500, .count = kEndlessCount, .onTick = [this] { blink(); }});
//     tweens.start("pop", Tween::to(icon, {.xScale = 1.2, .yScale = 1.2, .time = 300}));
#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/Sweep.h"
#include "platform/WeakRef.h"

// A callback of one that ends may start the next one here, or destroy the object: then no further callback is
// called.
template <class Task>
class Tasks : public Referable {
public:
    using Params = typename Task::Params;

    // What runs or rests under the same name is cancelled first.
    void start(std::string_view name, Task task) {
        const WeakRef<Tasks> self(*this);
        cancel(name);
        if (!self) return;
        sweep(entries_, [&](const auto& entry) { return entry->task.isOver() || entry->hasName(name); });
        if (!self) return;
        entries_.push_back(std::make_shared<Entry>(std::string(name), std::move(task)));
    }
    void start(std::string_view name, Params params) { start(name, Task(std::move(params))); }
    void start(Task task) { start("", std::move(task)); }
    void start(Params params) { start("", Task(std::move(params))); }

    // Nothing happens when there is none of that name.
    void pause(std::string_view name) {
        if (Entry* entry = find(name)) entry->task.pause();
    }
    void resume(std::string_view name) {
        if (Entry* entry = find(name)) entry->task.resume();
    }
    void cancel(std::string_view name) {
        if (Entry* entry = find(name)) entry->cancel();
    }

    void pauseAll() {
        for (const auto& entry : entries_) entry->task.pause();
    }
    void resumeAll() {
        for (const auto& entry : entries_) entry->task.resume();
    }
    void cancelAll() {
        // Held weakly, so that the rest ends in silence when the object goes meanwhile.
        for (const auto& each : std::vector<std::weak_ptr<Entry>>(entries_.begin(), entries_.end()))
            if (Entry* entry = each.lock().get()) entry->cancel();
    }

    // Ends all without telling anybody.
    void clear() { const auto gone = std::exchange(entries_, {}); }

private:
    struct Entry {
        std::string name;
        Task task;

        bool hasName(std::string_view other) const { return !name.empty() && name == other; }
        void cancel() {
            name.clear();  // free for the next one, which may be started before this one is over
            task.cancel();
        }
    };

    Entry* find(std::string_view name) {
        const auto entry =
            std::ranges::find_if(entries_, [&](const auto& each) { return each->hasName(name); });
        return entry == entries_.end() ? nullptr : entry->get();
    }

    std::vector<std::shared_ptr<Entry>> entries_;
};
