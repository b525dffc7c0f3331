// Announcements: parts tell of an event without knowing who listens.
//
//     inline const Notification<Product> kNotificationDidBuy{"ShopNotificationDidBuy"};
//
//     subscription_ = ZBNotification::listen(kNotificationDidBuy, [this](auto& product) { show(product); });
//     ZBNotification::notify(kNotificationDidBuy, product);
#pragma once

#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "platform/Listeners.h"

// A name together with the types of what is told, so that posting the wrong thing does not compile.
template <class... Payload>
struct Notification {
    std::string_view name;
    mutable Listeners<const Payload&...> listeners{};
};

namespace ZBNotification {

// Heard in the order of registration, for as long as the subscription lives.
template <class... Payload, class Listener>
Subscription listen(const Notification<Payload...>& notification, Listener&& listener) {
    return notification.listeners.add(std::forward<Listener>(listener));
}

// Hears only what is told about one `key`: the clock of one product, say. Such a notification has the key as
// its last value.
template <class... Payload, class Key, class Listener>
Subscription listenFor(const Notification<Payload...>& notification, Key key, Listener listener) {
    return notification.listeners.add(
        [key = std::move(key), listener = std::move(listener)](auto&... payload) {
            if (std::get<sizeof...(Payload) - 1>(std::tie(payload...)) == key) listener(payload...);
        });
}

// Every listener has been called when this returns. A listener may post, listen and end subscriptions, its
// own included. An error that one of them throws ends the delivery and reaches the caller.
template <class... Payload>
void notify(const Notification<Payload...>& notification, const std::type_identity_t<Payload>&... payload) {
    notification.listeners.tell(payload...);
}

}  // namespace ZBNotification

// Before something covers the whole screen, such as an ad.
inline const Notification<> kZBWillBlockUI{"kZBWillBlockUI"};
