// Exchanges events with the native code of phones whose services can't be called directly. An event has a
// name and named fields. Event names are put together at run time, so the compiler can't know the fields of
// an event: they are Json. The service that receives the fields converts them to its own types at once.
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

// The native code calls this function to handle the events of `ask`. Only the latest handler is called.
Subscription registerHandler(std::string_view event, Callback<Json(const Json& fields)> listener);
// The native code calls this function to send an event to all listeners of `on`.
void emit(std::string_view event, const Json& fields = Json::object());

}  // namespace NativeBridge
