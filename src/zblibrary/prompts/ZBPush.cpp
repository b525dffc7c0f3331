#include "zblibrary/prompts/ZBPush.h"

#include <algorithm>
#include <cctype>
#include <regex>
#include <stdexcept>
#include <utility>

#include "platform/Dialog.h"
#include "platform/Web.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/NativePlugin.h"

namespace ZBPush {

namespace {

struct State {
    ZBPushConfig config;
    std::regex linkPattern;
    WebRequest registration{};
};
Service<State> state{"ZBPush"};

void registerDevice(const std::string& token) {
    const ZBPushConfig& config = state->config;
    state->registration = WebRequest({.url = config.server + "/api/device_tokens/" + urlEncode(token),
                                      .method = "PUT",
                                      .credentials = config.appKey + ":" + config.appSecret});
}

// Returns the first URL in the text. If there is none, creates a URL from the words that match the pattern;
// see ZBPushConfig::linkRegex. If no words match, returns an empty string.
std::string findUrl(const std::string& text) {
    std::smatch match;
    if (std::regex_search(text, match, std::regex(R"(https?://\S*)"))) return match[0];
    if (!std::regex_search(text, match, state->linkPattern)) return {};
    std::string words = match[1];
    std::ranges::transform(words, words.begin(), [](unsigned char character) {
        return static_cast<char>(std::isspace(character) ? '-' : std::tolower(character));
    });
    return state->config.linkBaseURL + urlEncode(words);
}

void openUrlIn(const std::string& text) {
    constexpr size_t kMaxLength = 1024;  // bytes; longer texts could overflow the stack of std::regex
    const std::string url = findUrl(text.substr(0, kMaxLength));
    if (!url.empty()) Dialog::openUrl(url);
}

}  // namespace

void start(ZBPushConfig config) {
    std::regex link;
    try {
        link.assign(config.linkRegex, std::regex::icase);
    } catch (const std::regex_error& error) {
        throw std::invalid_argument(std::string("ZBPushConfig: linkRegex: ") + error.what());
    }
    state.emplace(State{.config = std::move(config), .linkPattern = std::move(link)});
    if (state->config.server.empty()) return;
    if (auto* const plugin = NativePlugin<PushPlugin>::tryFind("push"))
        plugin->listen(registerDevice, receivedNotification);
}

void stop() {
    // The plug-in may still call its callbacks, so replace them by empty ones.
    if (auto* const plugin = NativePlugin<PushPlugin>::tryFind("push"))
        plugin->listen([](auto&) {}, [](auto&) {});
    state.reset();
}

void receivedNotification(const PushPlugin::Message& message) {
    if (!message.isActive) return openUrlIn(message.alert);
    Dialog::show({.title = "Push Alert",
                  .message = message.alert,
                  .buttons = {"Close", "View"},
                  .secondaryButton = 1,
                  .onClose = [text = message.alert](int button) {
                      if (button == 2) openUrlIn(text);
                  }});
}

}  // namespace ZBPush
