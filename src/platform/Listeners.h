// Lists of listeners. Listeners can be added and removed even while the list is being notified.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/Errors.h"
#include "platform/Sweep.h"

// Removes its listener when it is destroyed. Store it as a member of the object that listens.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::shared_ptr<bool> listening) : listening_(std::move(listening)) {}
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) noexcept {
        std::swap(listening_, other.listening_);
        other.cancel();
        return *this;
    }
    ~Subscription() { cancel(); }

    void cancel() {
        if (listening_) *listening_ = false;
        listening_.reset();
    }
    explicit operator bool() const { return listening_ && *listening_; }

    // Lets a listener find out whether it was removed. The flag is false, or gone, after that.
    std::weak_ptr<const bool> flag() const { return listening_; }

private:
    std::shared_ptr<bool> listening_;
};

// Calls listeners in order of registration. Listeners that are removed during a notification are skipped; new
// ones are called from the next notification on. The list and its subscriptions may be destroyed in any
// order. If a listener destroys the list, the remaining listeners are skipped.
template <class... Args>
class Listeners {
public:
    using Listener = std::function<void(Args...)>;

    Listeners() = default;
    Listeners(Listeners&&) noexcept = default;
    Listeners& operator=(Listeners&& other) noexcept {
        std::swap(list_, other.list_);
        return *this;
    }
    ~Listeners() {
        if (list_) list_->entries.clear();
    }

    Subscription add(Listener listener) {
        if (!list_) list_ = std::make_shared<List>();
        list_->sweep();
        auto entry = std::make_shared<Entry>(Entry{true, std::move(listener)});
        list_->entries.push_back(entry);
        return Subscription(std::shared_ptr<bool>(entry, &entry->listening));
    }

    // Calls all listeners. If one throws, reports the exception and calls the next listener.
    void emit(const Args&... args) {
        emitWith([](auto&& call) { Errors::protect(call); }, args...);
    }

    // Calls `run` once for each listener. The argument of `run` is a function that calls the listener, so
    // `run` can skip the listener or catch its exceptions.
    template <class Run>
    void emitWith(Run&& run, const Args&... args) {
        if (!list_) return;
        const Delivery delivery(list_);
        const auto& entries = delivery.list->entries;
        for (size_t i = 0, count = entries.size(); i < count && i < entries.size(); ++i) {
            const std::shared_ptr<Entry> entry = entries[i];
            if (entry->listening) run([&] { entry->call(args...); });
        }
    }

    bool isEmpty() const { return !list_ || std::ranges::none_of(list_->entries, &Entry::listening); }

private:
    struct Entry {
        bool listening;
        Listener call;
    };

    struct List {
        std::vector<std::shared_ptr<Entry>> entries;
        int deliveries = 0;

        void sweep() {
            if (deliveries == 0) ::sweep(entries, [](auto& entry) { return !entry->listening; });
        }
    };

    // Exists while `emitWith` iterates over the entries. During this time, the entries of removed listeners
    // stay in the list.
    struct Delivery {
        explicit Delivery(std::shared_ptr<List> called) : list(std::move(called)) { ++list->deliveries; }
        ~Delivery() {
            --list->deliveries;
            list->sweep();
        }
        const std::shared_ptr<List> list;
    };

    std::shared_ptr<List> list_;  // null until the first listener is added
};
