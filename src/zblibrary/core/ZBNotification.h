// Notifications: events whose sender doesn't know the listeners.
//
//     inline const Notification<Product> kNotificationDidBuy{"ShopNotificationDidBuy"};
//
//     subscription_ = ZBNotification::listen(kNotificationDidBuy, [this](auto& product) { show(product); });
//     ZBNotification::announce(kNotificationDidBuy, product);
#pragma once

#include <algorithm>
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/Errors.h"
#include "platform/Listeners.h"
#include "platform/WeakRef.h"

// The topic of a notification, from general to specific: {"forge", "pick"}. It only decides which listeners
// are called: it isn't passed to them.
using Phases = std::vector<std::string>;

// `Payload`: the types of the values that are sent with the notification. Values that can't be converted to
// these types don't compile.
template <class... Payload>
struct Notification {
    std::string_view name;
    mutable Listeners<const Phases&, const Payload&...> listeners{};
};

// A notification that returns answers from its listeners:
//
//     inline const Question<bool, int> kMayDig{"mayDig"};
//
//     subscription_ = ZBNotification::listen(kMayDig, [](int depth) { return depth < 10; });
//     const std::vector<bool> answers = ZBNotification::notify(kMayDig, depth);
template <class Answer, class... Payload>
struct Question {
    Notification<std::vector<Answer>*, Payload...> notification;
};

namespace ZBNotification {

// Receives only notifications whose topic starts with `prefix`: {"forge"} also matches {"forge", "pick"}.
template <class... Payload, class Listener>
Subscription listenFor(const Notification<Payload...>& notification, Phases prefix, Listener listener) {
    return notification.listeners.add([prefix = std::move(prefix), listener = std::move(listener)](
                                          const Phases& phases, const Payload&... payload) mutable {
        if (std::ranges::mismatch(prefix, phases).in1 == prefix.end()) listener(payload...);
    });
}

// Receives only notifications whose last payload value equals `key`, such as the name of a product.
template <class... Payload, class Key, class Listener>
Subscription listenFor(const Notification<Payload...>& notification, Key key, Listener listener) {
    return listenFor(
        notification, Phases{},
        [key = std::move(key), listener = std::move(listener)](const Payload&... payload) mutable {
            if (std::get<sizeof...(Payload) - 1>(std::tie(payload...)) == key) listener(payload...);
        });
}

// Listeners are called in the order of registration, until their subscription is destroyed or cancelled.
template <class... Payload, class Listener>
Subscription listen(const Notification<Payload...>& notification, Listener&& listener) {
    return listenFor(notification, Phases{}, std::forward<Listener>(listener));
}

// A listener that returns void or nullopt gives no answer.
template <class Answer, class... Payload, class Listener>
Subscription listen(const Question<Answer, Payload...>& question, Listener listener) {
    return listen(question.notification, [listener = std::move(listener)](std::vector<Answer>* answers,
                                                                          const Payload&... payload) mutable {
        if constexpr (std::is_void_v<std::invoke_result_t<Listener&, const Payload&...>>) {
            listener(payload...);
        } else {
            std::optional<Answer> answer = listener(payload...);
            if (answer) answers->push_back(*std::move(answer));
        }
    });
}

// Calls all listeners before it returns. Listeners may send notifications, and add or cancel subscriptions,
// even their own. If a listener throws, the caller receives the exception, and the remaining listeners are
// skipped.
template <class... Payload>
void notifyFor(const Notification<Payload...>& notification, const Phases& phases,
               const std::type_identity_t<Payload>&... payload) {
    notification.listeners.emitWith([](auto&& call) { call(); }, phases, payload...);
}
template <class... Payload>
void notify(const Notification<Payload...>& notification, const std::type_identity_t<Payload>&... payload) {
    notifyFor(notification, {}, payload...);
}

// The usual way to send events. If a listener throws, the exception is reported, and the next listener is
// called.
template <class... Payload>
void announceFor(const Notification<Payload...>& notification, const Phases& phases,
                 const std::type_identity_t<Payload>&... payload) {
    notification.listeners.emit(phases, payload...);
}
template <class... Payload>
void announce(const Notification<Payload...>& notification, const std::type_identity_t<Payload>&... payload) {
    announceFor(notification, {}, payload...);
}

// For notifications that an object sends about itself. If a listener destroys `sender`, the remaining
// listeners are skipped.
template <std::derived_from<Referable> Sender, class... Payload>
void announce(Sender& sender, const Notification<Payload...>& notification,
              const std::type_identity_t<Payload>&... payload) {
    notification.listeners.emitWith(
        [self = WeakRef<Sender>(sender)](auto&& call) {
            if (self) Errors::protect(call);
        },
        {}, payload...);
}

// Returns the answers in the order in which the listeners were called.
template <class Answer, class... Payload>
std::vector<Answer> notify(const Question<Answer, Payload...>& question,
                           const std::type_identity_t<Payload>&... payload) {
    std::vector<Answer> answers;
    notify(question.notification, &answers, payload...);
    return answers;
}

}  // namespace ZBNotification

// Sent before an ad covers the whole screen. Some ad networks don't send it for rewarded videos.
inline const Notification<> kZBWillBlockUI{"kZBWillBlockUI"};
