// Exchanges events with the game's native code on Windows phones. For other phones, see NativePlugin.h. An
// event has a name and named fields. The fields are Json, because some event names are created at run time,
// and the compiler can't know their fields.
#pragma once

#include <string>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/Listeners.h"

namespace NativeBridge {

// Sends an event to the native code. Returns its answer, or null if there is none.
Json ask(std::string_view event, const Json& fields = Json::object());

// Listens to events from the native code.
Subscription on(std::string_view event, Callback<void(const Json& fields)> listener);

// Called by the native code to add a handler for events from `ask`. If an event has several handlers, only
// the latest one is called.
Subscription registerHandler(std::string_view event, Callback<Json(const Json& fields)> listener);
// Called by the native code to send an event to all listeners that were added with `on`.
void emit(std::string_view event, const Json& fields = Json::object());

}  // namespace NativeBridge
