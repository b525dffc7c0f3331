// Signs HTTP requests with OAuth 1.0 (RFC 5849) and HMAC-SHA1, for ZBTwitter.h. Unlike most old code, it has
// no newer version in zblibrary/.
#pragma once

#include <string>
#include <utility>
#include <vector>

namespace old::v1::OAuth1 {

using Parameters = std::vector<std::pair<std::string, std::string>>;

struct Credentials {
    std::string key;
    std::string secret;
};

struct Request {
    std::string method;
    std::string url;          // without a query
    Parameters parameters{};  // of the query, or of a form in the body
    Credentials consumer;
    Credentials token{};           // default: no token yet
    Parameters oauthParameters{};  // more values for the header, such as oauth_callback
    std::string nonce{};           // default: random
    std::string timestamp{};       // default: now
};

// Returns the value of the header "Authorization".
std::string authorization(Request request);

// Returns "a=1&b=2", with URL-encoded names and values.
std::string encodeForm(const Parameters& parameters);

// Parses "a=1&b=2". Doesn't decode the names and values.
Parameters parseForm(std::string_view text);

}  // namespace old::v1::OAuth1
