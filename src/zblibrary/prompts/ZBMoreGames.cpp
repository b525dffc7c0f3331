#include "zblibrary/prompts/ZBMoreGames.h"

#include <memory>
#include <utility>

#include "platform/Dialog.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Timer.h"
#include "platform/WebView.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/ads/ZBAdsMoreGames.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/LegacyButton.h"
#include "zblibrary/widgets/LegacyLabel.h"

namespace ZBMoreGames {

namespace {

constexpr double kBarHeight = 44;
constexpr Color kBarColor{0.17f, 0.17f, 0.17f};
constexpr Color kWhite{1, 1, 1};

struct State {
    ZBMoreGamesConfig config;
    ZBStore store;
    std::unique_ptr<WebView> view{};
    WeakRef<Node> page{};
    Subscription backKey{};
    ServiceTimer closeTimer{};
};
Service<State> state{"ZBMoreGames"};

void closeAfter(double time) { state->closeTimer = ServiceTimer({.duration = time, .onTick = close}); }

std::string withoutScheme(const std::string& url) {
    for (const std::string scheme : {"https://", "http://"})
        if (url.starts_with(scheme)) return url.substr(scheme.size());
    return {};
}

bool isStorePage(const std::string& url, const std::string& prefix) {
    return !prefix.empty() && withoutScheme(url).starts_with(prefix);
}

// Converts a link to a game in a store into a link that opens the store on the phone. Returns an empty string
// for other links.
std::string storeLink(const std::string& url) {
    if (url.starts_with("itms-apps://")) return url;
    if (isStorePage(url, state->config.appStoreUrlPrefix)) return "itms-apps://" + withoutScheme(url);
    constexpr std::string_view kId = "?id=";
    const size_t id = url.find(kId);
    if (id == std::string::npos ||
        !(url.starts_with("market:") || isStorePage(url, state->config.googlePlayUrlPrefix)))
        return {};
    const size_t start = id + kId.size();
    return "market://details?id=" + url.substr(start, url.find('?', start) - start);
}

// Returns whether the page may load the URL. Links to a store close the page and open the store instead.
bool handleUrlRequest(const WebView::UrlRequest& request) {
    constexpr int kCancelled = -999, kOffline = -1009;
    if (request.errorCode == kCancelled) return true;
    if (request.errorCode == kOffline)
        Dialog::show({.title = "Error",
                      .message = request.errorMessage.empty()
                                     ? "There is no internet connection. Please try again later."
                                     : request.errorMessage,
                      .buttons = {"Ok"}});
    if (request.errorCode != 0) closeAfter(1000);
    const std::string link = storeLink(request.url);
    if (link.empty() && !request.url.starts_with("orvane:close")) return true;
    closeAfter(1);
    if (!link.empty()) Dialog::openUrl(link);
    return false;
}

std::unique_ptr<Node> newCloseIcon() {
    return std::make_unique<Image>(
        ImageParams{.image = "zblibrary/ZBAssets/ZBClose_button.png", .size = {kBarHeight, kBarHeight}});
}

void showPage(const std::string& url) {
    const Rect screen = Screen::geometry().visible;
    Group& page = Stage::top().add<Group>();
    state->page = page;
    auto& background = page.add<Rectangle>({.size = {screen.width, screen.height}, .fill = kBarColor});
    background.moveTo(screen.center());
    background.blockTouches();
    page.add<LegacyLabel>({.text = "More Games",
                           .font = "Helvetica-Bold",
                           .textColor = kWhite,
                           .shadow = true,
                           .shadowOffSetY = -1})
        .moveTo({screen.center().x, screen.y + 23});
    page.add<LegacyButton>({.defaultSrc = newCloseIcon(),
                            .overSrc = newCloseIcon(),
                            .emboss = true,
                            .position = {screen.x + screen.width - kBarHeight / 2, screen.y + kBarHeight / 2},
                            .name = "closeBtn",
                            .onPress = [](const Touch&) { return true; },
                            .onRelease =
                                [](const Touch&) {
                                    close();
                                    return true;
                                }});
    state->backKey = ZBBackKeyListeners::insertBackKeyListener(close);
    state->view =
        WebView::open({.url = url,
                       .rect = {screen.x, screen.y + kBarHeight, screen.width, screen.height - kBarHeight},
                       .onUrlRequest = handleUrlRequest});
}

}  // namespace

void start(ZBMoreGamesConfig config, ZBStore store) {
    state.emplace(State{.config = std::move(config), .store = store});
}
void stop() {
    if (state && state->page) state->page->remove();
    state.reset();
}

void open(const std::string& url) {
    if (state->page) return;
    ZBNotification::announce(kMoreGamesOpenedNotification);
    ZBAnalytics::sendEventHit("ZB-General", "Opened More Games");
    if (ZBAds::hasMoreGamesNetwork()) return ZBAds::showMoreGames();
    std::string pageUrl = url.empty() ? state->config.url : url;
    if (pageUrl.empty())
        return Dialog::show(
            {.title = "More Games", .message = "There are no other games yet.", .buttons = {"Ok"}});
    if (state->store == ZBStore::kAmazon) pageUrl += "&store=amz";
    if (WebView::isAvailable() && !ZBDevices::platform().winphone) return showPage(pageUrl);
    if (!Dialog::openUrl(pageUrl))
        Dialog::show({.title = "Error",
                      .message = "The page can't be opened because there is no web browser.",
                      .buttons = {"Ok"}});
}

void close() {
    if (!state->page) return;
    state->closeTimer.cancel();
    state->page->remove();
    state->view.reset();
    state->backKey.cancel();
    ZBNotification::announce(kMoreGamesClosedNotification);
}

}  // namespace ZBMoreGames
