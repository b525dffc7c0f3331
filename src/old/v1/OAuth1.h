// Signed requests after RFC 5849, with HMAC-SHA1.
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
    Parameters parameters{};  // of the query or of a form
    Credentials consumer;
    Credentials token{};           // left out: before there is one
    Parameters oauthParameters{};  // such as oauth_callback or oauth_verifier
    std::string nonce{};           // left out: drawn anew
    std::string timestamp{};       // left out: now
};

// The value of the header "Authorization".
std::string authorization(Request request);

// "a=1&b=2", with everything escaped.
std::string encodeForm(const Parameters& parameters);

// The same read; the values stay as they are written.
Parameters parseForm(std::string_view text);

}  // namespace old::v1::OAuth1
