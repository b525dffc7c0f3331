// The timers or tweens that an object has running, some of them under a name. They end with it.
//
//     timers.start("blink", {.duration = 500, .count = kEndless, .onTick = [this] { blink(); }});
//     tweens.start("pop", Tween::to(icon, {.xScale = 1.2, .yScale = 1.2, .time = 300}));
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

template <class Task>
class Tasks {
public:
    using Params = typename Task::Params;

    // What runs or rests under the same name is cancelled first.
    void start(std::string_view name, Task task) {
        cancel(name);
        std::erase_if(entries_,
                      [&](const Entry& entry) { return entry.task.isOver() || entry.isCalled(name); });
        entries_.push_back({std::string(name), std::move(task)});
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
        // Taken out first: the tween's callback may start the next one here.
        if (Entry* entry = find(name)) Task(std::move(entry->task)).cancel();
    }

    void pauseAll() {
        for (Entry& entry : entries_) entry.task.pause();
    }
    void resumeAll() {
        for (Entry& entry : entries_) entry.task.resume();
    }
    void cancelAll() {
        for (Entry& entry : std::exchange(entries_, {})) entry.task.cancel();
    }

    // Ends all without telling anybody.
    void clear() { entries_.clear(); }

private:
    struct Entry {
        std::string name;
        Task task;

        bool isCalled(std::string_view other) const { return !name.empty() && name == other; }
    };

    Entry* find(std::string_view name) {
        const auto entry =
            std::ranges::find_if(entries_, [&](const Entry& each) { return each.isCalled(name); });
        return entry == entries_.end() ? nullptr : &*entry;
    }

    std::vector<Entry> entries_;
};
