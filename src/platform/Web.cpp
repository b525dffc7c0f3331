#include "platform/Web.h"

#include <curl/curl.h>

#include <utility>

#include "platform/Files.h"
#include "platform/Frame.h"

namespace {

using CurlText = std::unique_ptr<char, decltype(&curl_free)>;

}  // namespace

// Handles an empty text without cURL: for a length of 0, cURL would call strlen(), but a string_view may have
// no null character at its end.
std::string urlEncode(std::string_view value) {
    if (value.empty()) return {};
    return CurlText(curl_easy_escape(nullptr, value.data(), static_cast<int>(value.size())), curl_free).get();
}

std::string urlDecode(std::string_view escaped) {
    if (escaped.empty()) return {};
    int length = 0;
    const CurlText value(
        curl_easy_unescape(nullptr, escaped.data(), static_cast<int>(escaped.size()), &length), curl_free);
    return {value.get(), static_cast<size_t>(length)};
}

// A running request. It transfers some data in each frame, so that the game doesn't wait for the network.
class WebRequest::Transfer {
public:
    explicit Transfer(Params params) : params_(std::move(params)) {
        const auto set = [this](CURLoption option, auto value) {
            curl_easy_setopt(request_.get(), option, value);
        };
        set(CURLOPT_URL, params_.url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        // Never redirect a request for an https URL to http.
        set(CURLOPT_REDIR_PROTOCOLS_STR, params_.url.starts_with("http://") ? "http,https" : "https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_FAILONERROR, params_.acceptsErrorStatus ? 0L : 1L);
        set(CURLOPT_TIMEOUT_MS, static_cast<long>(params_.timeout));
        set(CURLOPT_NOSIGNAL, 1L);
        if (params_.method != "GET") {
            set(CURLOPT_CUSTOMREQUEST, params_.method.c_str());
            set(CURLOPT_POSTFIELDSIZE, static_cast<long>(params_.body.size()));
            set(CURLOPT_POSTFIELDS, params_.body.data());
        }
        if (!params_.credentials.empty()) set(CURLOPT_USERPWD, params_.credentials.c_str());
        for (const std::string& header : params_.headers)
            // Skip headers with line breaks, because these could add forged headers.
            if (header.find_first_of("\r\n") == std::string::npos)
                headers_.reset(curl_slist_append(headers_.release(), header.c_str()));
        set(CURLOPT_HTTPHEADER, headers_.get());
        set(CURLOPT_QUICK_EXIT, 1L);  // a cancelled or timed-out request doesn't wait for its DNS query
        set(CURLOPT_WRITEFUNCTION, &Transfer::receive);
        set(CURLOPT_WRITEDATA, this);
        curl_multi_add_handle(network_.get(), request_.get());
        frameSubscription_ = Frame::onEach([this] { advance(); });
    }
    ~Transfer() { curl_multi_remove_handle(network_.get(), request_.get()); }

private:
    // Any return value except `length` ends the transfer.
    static size_t receive(const char* data, size_t, size_t length, Transfer* self) {
        if (self->params_.probeOnly) {
            self->hasResponded_ = true;
            return 0;
        }
        if (self->body_.size() + length > self->params_.maxResponseSize) return 0;
        self->body_.append(data, length);
        return length;
    }

    void advance() {
        int running = 0;
        curl_multi_perform(network_.get(), &running);
        int waiting = 0;
        const CURLMsg* message = curl_multi_info_read(network_.get(), &waiting);
        if (!message || message->msg != CURLMSG_DONE) return;
        const CURLcode result = hasResponded_ ? CURLE_OK : message->data.result;
        frameSubscription_.cancel();
        std::string body = std::move(body_);
        std::string whyNot = result == CURLE_OK ? "" : curl_easy_strerror(result);
        if (whyNot.empty() && !params_.file.empty()) {
            Files::writeAtomically(params_.file, Files::Folder::kTemporary, body,
                                   Files::Durability::kStartSync, &whyNot);
            body.clear();
        }
        // Must be last, because the listener may destroy the request.
        params_.onResponse(whyNot.empty() ? std::optional(std::move(body)) : std::nullopt, whyNot);
    }

    Params params_;
    std::string body_;
    bool hasResponded_ = false;
    std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> network_{curl_multi_init(), curl_multi_cleanup};
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers_{nullptr, curl_slist_free_all};
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request_{curl_easy_init(), curl_easy_cleanup};
    Subscription frameSubscription_;
};

WebRequest::WebRequest() = default;
WebRequest::WebRequest(Params params) : transfer_(std::make_unique<Transfer>(std::move(params))) {}
WebRequest::WebRequest(WebRequest&&) noexcept = default;
WebRequest& WebRequest::operator=(WebRequest&&) noexcept = default;
WebRequest::~WebRequest() = default;
