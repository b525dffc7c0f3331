// Documents from the servers of the web. What they say comes from outside: check it before it is used.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

// A running request, given up when it goes out of scope.
class [[nodiscard]] WebRequest {
public:
    struct Params {
        std::string url;                 // http or https; the server of the latter must prove who it is
        double timeout = 30'000;         // ms until the whole answer must be there
        size_t longestAnswer = 1 << 20;  // bytes

        // Once, in a later frame. Nothing when the server can't be reached, refuses or says too much, with
        // the reason in `whyNot`.
        std::function<void(const std::optional<std::string>& body, const std::string& whyNot)> onAnswer;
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
