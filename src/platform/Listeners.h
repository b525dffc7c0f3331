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
// for the next one. The list and its subscriptions may end in any order, the list also by a listener of its
// own: those after him are skipped.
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

    // `protect` runs each call, so that one failing listener does not silence the others; see Errors.h.
    template <class Protect>
    void tell(Protect&& protect, const Args&... args) {
        if (!list_) return;
        const Delivery delivery(list_);
        const auto& entries = delivery.list->entries;
        for (size_t i = 0, count = entries.size(); i < count && i < entries.size(); ++i) {
            const std::shared_ptr<Entry> entry = entries[i];
            if (entry->listening) protect([&] { entry->call(args...); });
        }
    }

    // Without protection: what a listener throws ends the delivery and reaches the caller.
    void tell(const Args&... args) {
        tell([](auto&& call) { call(); }, args...);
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
            if (deliveries == 0) std::erase_if(entries, [](auto& entry) { return !entry->listening; });
        }
    };

    // Entries stay where they are while any delivery runs, also one that ends with an exception.
    struct Delivery {
        explicit Delivery(std::shared_ptr<List> told) : list(std::move(told)) { ++list->deliveries; }
        ~Delivery() {
            --list->deliveries;
            list->sweep();
        }
        const std::shared_ptr<List> list;
    };

    std::shared_ptr<List> list_;  // none while nobody has ever listened
};
