// Parameters that one program hands to another in the address that opens it.
#pragma once

#include <string>
#include <string_view>

#include "platform/Json.h"
#include "zblibrary/core/ZBNotification.h"

// With the parameters of the address; null when it had none that can be read.
inline const Notification<Json> kApplicationOpenedFromURL{"kApplicationOpenedFromURL"};

namespace ZBInterAppCommunication {

// `host` stands in every address; it is a setting of the maker's.
void start(std::string host);
void stop();

// Of the latest address that opened this program; an empty map when there were none.
const Json& params();

// The address that opens the program of that scheme.
std::string buildURL(std::string_view scheme, const Json& params = Json::object());

}  // namespace ZBInterAppCommunication
