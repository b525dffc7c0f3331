#include "old/v1/OAuth1.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "platform/Clock.h"
#include "platform/Web.h"

namespace old::v1::OAuth1 {

namespace {

std::string sign(const std::string& text, const std::string& key) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned length = 0;
    HMAC(EVP_sha1(), key.data(), static_cast<int>(key.size()),
         reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest.data(), &length);
    std::array<unsigned char, 2 * EVP_MAX_MD_SIZE> base64;
    const int count = EVP_EncodeBlock(base64.data(), digest.data(), static_cast<int>(length));
    return {reinterpret_cast<const char*>(base64.data()), static_cast<size_t>(count)};
}

std::string createNonce() {
    std::array<unsigned char, 16> bytes;
    if (RAND_bytes(bytes.data(), static_cast<int>(bytes.size())) != 1)
        throw std::runtime_error("OAuth1: Can't create a random nonce");
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

}  // namespace

std::string authorization(Request request) {
    Parameters headerParameters{
        {"oauth_consumer_key", request.consumer.key},
        {"oauth_signature_method", "HMAC-SHA1"},
        {"oauth_timestamp",
         request.timestamp.empty() ? fmt::format("{:.0f}", Clock::wallTime()) : request.timestamp},
        {"oauth_nonce", request.nonce.empty() ? createNonce() : request.nonce}};
    if (!request.token.key.empty()) headerParameters.emplace_back("oauth_token", request.token.key);
    headerParameters.insert(headerParameters.end(), request.oauthParameters.begin(),
                            request.oauthParameters.end());

    Parameters all;
    for (const auto* parameters : {&headerParameters, &request.parameters})
        for (const auto& [name, value] : *parameters) all.emplace_back(urlEncode(name), urlEncode(value));
    std::ranges::sort(all);
    std::string joined;
    for (const auto& [name, value] : all) joined += (joined.empty() ? "" : "&") + name + "=" + value;
    const std::string base = request.method + "&" + urlEncode(request.url) + "&" + urlEncode(joined);
    headerParameters.emplace_back("oauth_signature", sign(base, urlEncode(request.consumer.secret) + "&" +
                                                                    urlEncode(request.token.secret)));

    std::string header = "OAuth ";
    for (const auto& [name, value] : headerParameters)
        header +=
            fmt::format("{}{}=\"{}\"", header.size() > 6 ? ", " : "", urlEncode(name), urlEncode(value));
    return header;
}

std::string encodeForm(const Parameters& parameters) {
    std::string text;
    for (const auto& [name, value] : parameters)
        text += (text.empty() ? "" : "&") + urlEncode(name) + "=" + urlEncode(value);
    return text;
}

Parameters parseForm(std::string_view text) {
    Parameters parameters;
    while (!text.empty()) {
        const std::string_view pair = text.substr(0, text.find('&'));
        if (const size_t equals = pair.find('='); equals != std::string_view::npos)
            parameters.emplace_back(pair.substr(0, equals), pair.substr(equals + 1));
        text.remove_prefix(std::min(text.size(), pair.size() + 1));
    }
    return parameters;
}

}  // namespace old::v1::OAuth1
