// The program around the game on phones whose services can't be called directly: each side sends the other
// events by name, with named fields. Names are made at run time, so the fields are Json here and become typed
// at once in the service that asks.
#pragma once

#include <string>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/Listeners.h"

namespace NativeBridge {

// Asks the host and returns its answer; null when it has none.
Json ask(std::string_view event, const Json& fields = Json::object());

// Hears what the host tells.
Subscription on(std::string_view event, Callback<void(const Json& fields)> listener);

// The host's side: the latest one that answers an event is asked, and everybody who listens is told.
Subscription registerHandler(std::string_view event, Callback<Json(const Json& fields)> listener);
void emit(std::string_view event, const Json& fields = Json::object());

}  // namespace NativeBridge
