// Documents from the servers of the web, and for them. What they say comes from outside: check it before it
// is used.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"

// A value as it may stand in an address, whatever it holds, and the value again.
std::string escapeForAddress(std::string_view value);
std::string unescapeFromAddress(std::string_view escaped);

// A running request, given up when it goes out of scope.
class [[nodiscard]] WebRequest {
public:
    struct Params {
        std::string url;  // http or https; the server of the latter must prove who it is
        std::string method = "GET";
        std::vector<std::string> headers{};  // "Name: value"
        std::string login{};                 // "name:password", for the server alone
        std::string body{};
        bool readsRefusals = false;  // a page that comes with an error is an answer, too
        std::string file{};  // in the temporary folder: the answer is written there instead of being told
        double timeout = 30'000;         // ms until the whole answer must be there
        size_t longestAnswer = 1 << 20;  // bytes
        bool onlyKnocks = false;         // asks whether anybody answers: what he says is not listened to

        // Once, in a later frame. Nothing when the server can't be reached, refuses or says too much, with
        // the reason in `whyNot`; an empty text when the answer went into a file.
        Callback<void(const std::optional<std::string>& body, const std::string& whyNot)> onAnswer;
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
