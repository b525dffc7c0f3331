// Passes parameters between programs: a program opens another one with a URL that contains them.
#pragma once

#include <string>
#include <string_view>

#include "platform/Json.h"
#include "zblibrary/core/ZBNotification.h"

// Sent when a URL has opened this program. Contains the parameters of the URL, or null if they are missing or
// invalid.
inline const Notification<Json> kApplicationOpenedFromURL{"kApplicationOpenedFromURL"};

namespace ZBInterAppCommunication {

// `host` is the host name in the URLs from `buildURL`.
void start(std::string host);
void stop();

// Returns the parameters of the latest URL that has opened this program; an empty object if there are none.
const Json& params();

// Returns a URL that opens the program with this URL scheme.
std::string buildURL(std::string_view scheme, const Json& params = Json::object());

}  // namespace ZBInterAppCommunication
