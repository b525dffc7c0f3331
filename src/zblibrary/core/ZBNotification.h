// Announcements: parts tell of an event without knowing who listens.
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

// What a notification is about, from the general to the particular: {"forge", "pick"}. Not told to listeners.
using Phases = std::vector<std::string>;

// A name together with the types of what is told, so that posting the wrong thing does not compile.
template <class... Payload>
struct Notification {
    std::string_view name;
    mutable Listeners<const Phases&, const Payload&...> listeners{};
};

// One that its listeners may answer:
//
//     inline const Question<bool, Place> kMayDig{"mayDig"};
//
//     subscription_ = ZBNotification::listen(kMayDig, [](Place place) { return place.y < 10; });
//     const std::vector<bool> answers = ZBNotification::notify(kMayDig, place);
template <class Answer, class... Payload>
struct Question {
    Notification<std::vector<Answer>*, Payload...> notification;
};

namespace ZBNotification {

// Hears only what is about {"forge"}, say, or about anything more particular.
template <class... Payload, class Listener>
Subscription listenFor(const Notification<Payload...>& notification, Phases prefix, Listener listener) {
    return notification.listeners.add([prefix = std::move(prefix), listener = std::move(listener)](
                                          const Phases& phases, const Payload&... payload) mutable {
        if (std::ranges::mismatch(prefix, phases).in1 == prefix.end()) listener(payload...);
    });
}

// Hears only what is told about one `key`: the clock of one product, say. Such a notification has the key as
// its last value.
template <class... Payload, class Key, class Listener>
Subscription listenFor(const Notification<Payload...>& notification, Key key, Listener listener) {
    return listenFor(
        notification, Phases{},
        [key = std::move(key), listener = std::move(listener)](const Payload&... payload) mutable {
            if (std::get<sizeof...(Payload) - 1>(std::tie(payload...)) == key) listener(payload...);
        });
}

// Heard in the order of registration, for as long as the subscription lives.
template <class... Payload, class Listener>
Subscription listen(const Notification<Payload...>& notification, Listener&& listener) {
    return listenFor(notification, Phases{}, std::forward<Listener>(listener));
}

// A listener that returns nothing, or an empty optional, gives no answer.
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

// Every listener has been called when this returns. A listener may post, listen and end subscriptions, its
// own included. An error that one of them throws ends the delivery and reaches the caller, who wants to know.
template <class... Payload>
void notifyFor(const Notification<Payload...>& notification, const Phases& phases,
               const std::type_identity_t<Payload>&... payload) {
    notification.listeners.emitWith([](auto&& call) { call(); }, phases, payload...);
}
template <class... Payload>
void notify(const Notification<Payload...>& notification, const std::type_identity_t<Payload>&... payload) {
    notifyFor(notification, {}, payload...);
}

// How events are told as a rule: what one listener throws is reported, and the others are told all the same.
template <class... Payload>
void announceFor(const Notification<Payload...>& notification, const Phases& phases,
                 const std::type_identity_t<Payload>&... payload) {
    notification.listeners.emit(phases, payload...);
}
template <class... Payload>
void announce(const Notification<Payload...>& notification, const std::type_identity_t<Payload>&... payload) {
    announceFor(notification, {}, payload...);
}

// The same for whoever tells of himself: a listener may end him, and the others aren't told then.
template <std::derived_from<Referable> Sender, class... Payload>
void announce(Sender& sender, const Notification<Payload...>& notification,
              const std::type_identity_t<Payload>&... payload) {
    notification.listeners.emitWith(
        [self = WeakRef<Sender>(sender)](auto&& call) {
            if (self) Errors::protect(call);
        },
        {}, payload...);
}

// The answers in the order of the calls.
template <class Answer, class... Payload>
std::vector<Answer> notify(const Question<Answer, Payload...>& question,
                           const std::type_identity_t<Payload>&... payload) {
    std::vector<Answer> answers;
    notify(question.notification, &answers, payload...);
    return answers;
}

}  // namespace ZBNotification

// Before something covers the whole screen, such as an ad.
inline const Notification<> kZBWillBlockUI{"kZBWillBlockUI"};
