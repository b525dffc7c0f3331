// Manages the running timers or tweens of an object, optionally with names. When a `Tasks` object is
// destroyed, its timers or tweens stop.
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

// The callback at the end of a task may start the next task in the same `Tasks` object. It may also destroy
// this object: then no more callbacks are called.
template <class Task>
class Tasks : public Referable {
public:
    using Params = typename Task::Params;

    // If there is a running or paused task with the same name, cancels it first.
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
        // Weak pointers, because a callback may destroy the `Tasks` object and all its entries.
        for (const auto& each : std::vector<std::weak_ptr<Entry>>(entries_.begin(), entries_.end()))
            if (Entry* entry = each.lock().get()) entry->cancel();
    }

    // Stops all tasks without calling their callbacks.
    void clear() { const auto gone = std::exchange(entries_, {}); }

private:
    struct Entry {
        std::string name;
        Task task;

        bool hasName(std::string_view other) const { return !name.empty() && name == other; }
        void cancel() {
            name.clear();  // remove the name first, because `onCancel` may start a new task with this name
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
