// HTTP requests. Responses come from outside, so check their content before you use it.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"

std::string urlEncode(std::string_view value);
std::string urlDecode(std::string_view escaped);

// A running request, cancelled when it is destroyed.
class [[nodiscard]] WebRequest {
public:
    struct Params {
        std::string url;  // http or https; certificates are checked
        std::string method = "GET";
        std::vector<std::string> headers{};  // "Name: value"
        std::string credentials{};           // "name:password"; not sent after a redirect to another server
        std::string body{};
        bool acceptsErrorStatus = false;   // false: an HTTP error status, such as 404, counts as a failure
        std::string file{};                // if set, saves the response in this file of the temporary folder
        double timeout = 30'000;           // ms for the whole request
        size_t maxResponseSize = 1 << 20;  // bytes
        bool probeOnly = false;            // only checks whether the server responds; ignores the content

        // Called once, never in the constructor. If the request failed or the response is too long, `body` is
        // nullopt and `whyNot` is the reason. If the response was saved in a file, `body` is an empty string.
        Callback<void(const std::optional<std::string>& body, const std::string& whyNot)> onResponse;
    };

    WebRequest();
    explicit WebRequest(Params params);
    WebRequest(WebRequest&&) noexcept;
    WebRequest& operator=(WebRequest&&) noexcept;
    ~WebRequest();

private:
    class Transfer;
    std::unique_ptr<Transfer> transfer_;
};
