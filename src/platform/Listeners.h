// Ordered lists of listeners that may change while they are being told.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

// Calls the only listener of an object, if there is one. It may replace itself.
template <class... Args>
void tell(std::function<void(Args...)> listener, const std::type_identity_t<Args>&... args) {
    if (listener) listener(args...);
}

// Keeps a listener registered for as long as it lives. Owned by whoever listens, so that nobody unregisters
// by hand.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::shared_ptr<bool> listening) : listening_(std::move(listening)) {}
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) noexcept {
        std::swap(listening_, other.listening_);
        other.end();
        return *this;
    }
    ~Subscription() { end(); }

    void end() {
        if (listening_) *listening_ = false;
        listening_.reset();
    }
    explicit operator bool() const { return listening_ && *listening_; }

private:
    std::shared_ptr<bool> listening_;
};

// Told in the order of registration. Whoever is removed during a delivery is skipped, whoever is added waits
// for the next one. The list and its subscriptions may end in any order.
template <class... Args>
class Listeners {
public:
    using Listener = std::function<void(Args...)>;

    Subscription add(Listener listener) {
        sweep();
        auto entry = std::make_shared<Entry>(Entry{true, std::move(listener)});
        entries_.push_back(entry);
        return Subscription(std::shared_ptr<bool>(entry, &entry->listening));
    }

    // `protect` runs each call, so that one failing listener does not silence the others; see Errors.h.
    template <class Protect>
    void tell(Protect&& protect, const Args&... args) {
        const Delivery delivery(*this);
        for (size_t i = 0, count = entries_.size(); i < count; ++i) {
            const std::shared_ptr<Entry> entry = entries_[i];
            if (entry->listening) protect([&] { entry->call(args...); });
        }
    }

    // Without protection: what a listener throws ends the delivery and reaches the caller.
    void tell(const Args&... args) {
        tell([](auto&& call) { call(); }, args...);
    }

    bool isEmpty() const {
        return std::ranges::none_of(entries_, [](auto& entry) { return entry->listening; });
    }

private:
    struct Entry {
        bool listening;
        Listener call;
    };

    // Entries stay where they are while any delivery runs, also one that ends with an exception.
    struct Delivery {
        explicit Delivery(Listeners& list) : listeners(list) { ++listeners.depth_; }
        ~Delivery() {
            --listeners.depth_;
            listeners.sweep();
        }
        Listeners& listeners;
    };

    void sweep() {
        if (depth_ == 0) std::erase_if(entries_, [](auto& entry) { return !entry->listening; });
    }

    std::vector<std::shared_ptr<Entry>> entries_;
    int depth_ = 0;
};
