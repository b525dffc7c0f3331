#include "zblibrary/ads/ZBInterstitial.h"

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <limits>
#include <map>
#include <random>
#include <set>
#include <utility>
#include <vector>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Timer.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ZBInterstitial {

namespace {

constexpr double kFallbackDelay = 5000;      // ms to wait for a network before the next one is tried, too
constexpr double kNetworkTimeout = 15'000;   // ms until a network without a response counts as having no ad
constexpr double kAdTimeout = 15'000;        // ms until an ad counts as closed if its end isn't reported
constexpr double kMaxAdSuspension = 30;      // s; after a longer suspension, the visible ad counts as closed
constexpr double kCacheLifetime = 8 * 3600;  // s; after a longer suspension, prepared ads may have expired
const std::string kDefaultScreen = "defaultScreen";
// Used for screens without a list of networks in the ads document (AdsDocument.h). Networks that are missing
// here are only used on screens that list them.
const std::vector<AdsDocument::ScreenNetwork> kDefaultNetworks{
    {"dummyInterstitial"}, {"chartboost"}, {"playhaven"}, {"mopub"}, {"vungle"},  {"mmedia"},     {"smaato"},
    {"applovin"},          {"inmobi"},     {"adx-1"},     {"adx-2"}, {"nativex"}, {"mobilecore"}, {"tapjoy"}};
constexpr auto kCounterFile = "ZBInterstitialInfo.json";

struct Entry {
    AdsDocument::SelectionRule rule;
    InterstitialNetwork* network;
};

struct Candidates {
    std::vector<std::string> networks;
    std::vector<AdsDocument::SelectionRule> rules;  // the rule of each entry in `networks`
};

struct Screen {
    double prob = 0;
    double cutOff = 0;  // seconds after `lastRequestTime` in which further requests for ads are ignored
    Candidates candidates;
    // Order in which the networks are tried. If several ads are ready, the first network's ad is shown.
    std::vector<std::string> networkOrder{};
    bool keepsAdReady = true;
    bool showWhenReady = false;
};

struct Prepared {
    InterstitialNetwork::Ad ad;
    std::string network;
};

// The search for an ad for one screen. It is over when the first ad is ready, or when the last network has no
// ad. Ads that slower networks deliver later are kept for later requests.
struct Preparation {
    std::string screen;
    std::deque<std::string> networks;  // not tried yet
    bool isOver = false;
};

// A request to one network. Exists until the response or the time-out.
struct Attempt {
    std::shared_ptr<Preparation> preparation;
    std::string network;
    bool hasSuccessor = false;
    ServiceTimer startTimer{}, fallbackTimer{}, timeout{};
};

struct State {
    std::map<std::string, Entry> networks{};
    double showAfterCalls = 0;
    int showCount = 0;  // requests for ads since the installation; compared with `showAfterCalls`
    std::map<std::string, Screen, std::less<>> screens{};

    std::vector<Prepared> prepared{};
    std::deque<std::string> queue{};  // screens that need an ad
    bool isPreparing = false;         // whether an ad for the first screen in `queue` is being prepared
    std::vector<std::shared_ptr<Attempt>> attempts{};
    ServiceTimer conclusionTimer{};

    // Screens that have requested an ad since the last `ignorePendingInterstitial`. Only these show ads.
    std::set<std::string, std::less<>> waitingScreens{};
    double lastRequestTime = -std::numeric_limits<double>::infinity();  // s; ignored requests don't count
    bool isOnScreen = false;
    ServiceTimer adTimeout{};
    double suspendedAt = 0;            // seconds; time of the device's clock when the game was last suspended
    double frameTimeAtSuspension = 0;  // s
    Subscription suspend{}, resume{};
    Random random{std::random_device{}()};
};

Service<State> state{"ZBInterstitial"};

Candidates candidatesFor(const AdsDocument::Screen& screen) {
    Candidates candidates;
    for (const AdsDocument::ScreenNetwork& candidate :
         screen.networks ? *screen.networks : kDefaultNetworks) {
        const auto entry = state->networks.find(candidate.network);
        const bool isKnown =
            std::ranges::find(candidates.networks, candidate.network) != candidates.networks.end();
        if (entry == state->networks.end() || isKnown) continue;
        const AdsDocument::SelectionRule& defaults = entry->second.rule;
        candidates.networks.push_back(candidate.network);
        candidates.rules.push_back({candidate.weight.value_or(defaults.weight),
                                    candidate.backfillPriority.value_or(defaults.backfillPriority)});
    }
    return candidates;
}

std::vector<std::string> drawOrder(const Candidates& candidates) {
    std::vector<std::string> networks;
    for (const size_t i : randomNetworkOrder(candidates.rules, state->random))
        networks.push_back(candidates.networks[i]);
    return networks;
}

// Screens without rules in the ads document use the rules of "defaultScreen".
const std::string& configuredScreen(const std::string& screen) {
    return state->screens.contains(screen) ? screen : kDefaultScreen;
}

const Prepared* readyFor(const std::string& screen) {
    for (const std::string& network : state->screens[screen].networkOrder)
        for (const Prepared& each : state->prepared)
            if (each.network == network && (each.ad->screen.empty() || each.ad->screen == screen))
                return &each;
    return nullptr;
}

void prepareNext();

void prepare(const std::string& screen) {
    auto& queue = state->queue;
    if (std::ranges::find(queue, screen) == queue.end()) queue.push_back(screen);
    prepareNext();
}

void prepareMissingAds() {
    for (const auto& [name, screen] : state->screens)
        if (screen.keepsAdReady && !readyFor(name)) prepare(name);
}

void onClosed() {
    if (!state) return;
    state->isOnScreen = false;
    state->adTimeout.cancel();
    ZBNotification::announce(kZBInterstitialClosedEvent);
    if (state) prepareNext();
}

void drop(const InterstitialNetwork::Ad& ad) {
    std::erase_if(state->prepared, [&](const Prepared& each) { return each.ad == ad; });
}

void invalidate(const InterstitialNetwork::Ad& ad) {
    if (!state) return;
    drop(ad);
    prepareMissingAds();
}

void display(const Prepared& shown, const std::string& screen) {
    ZBNotification::announce(kZBWillBlockUI);
    state->isOnScreen = true;
    state->adTimeout = ServiceTimer({.duration = kAdTimeout, .onTick = [] { state->isOnScreen = false; }});
    Errors::protect(
        [&] { state->networks.at(shown.network).network->displayInterstitial(shown.ad, screen); });
    drop(shown.ad);
    prepare(screen);
    prepareMissingAds();
}

bool showReady(const std::string& screen) {
    if (!state->waitingScreens.contains(screen)) {
        reportAd("ZBAds :: WARNING :: Display aborted due to ignore pending");
        return false;
    }
    if (state->isOnScreen) return false;
    if (std::uniform_real_distribution(0.0, 1.0)(state->random) >= state->screens[screen].prob) return false;
    const Prepared* ready = readyFor(screen);
    if (ready) display(Prepared(*ready), screen);
    return ready;
}

// Shows an ad that isn't in `prepared`, but that a network has already loaded, such as a video.
bool showPreloaded(const std::string& screen) {
    if (!(state->screens[screen].prob > 0)) return false;
    for (const std::string& network : std::vector(state->screens[screen].networkOrder)) {
        InterstitialNetwork::Ad ad;
        Errors::protect([&] { ad = state->networks.at(network).network->getPreparedInterstitial(screen); });
        if (!ad) continue;
        display({ad, network}, screen);
        return true;
    }
    return false;
}

void conclude(Preparation& preparation, bool isReady) {
    if (std::exchange(preparation.isOver, true)) return;
    // Continue in a later frame, because a network may respond while it is still handling the request.
    state->conclusionTimer = ServiceTimer({.onTick = [screen = preparation.screen, isReady] {
        state->queue.pop_front();
        state->isPreparing = false;
        if (std::exchange(state->screens[screen].showWhenReady, false) && isReady) showReady(screen);
        prepareNext();
    }});
}

void startAttempt(const std::shared_ptr<Preparation>& preparation);

void tryNextNetwork(Attempt& attempt) {
    if (attempt.hasSuccessor || attempt.preparation->networks.empty()) return;
    attempt.hasSuccessor = true;
    startAttempt(attempt.preparation);
}

void handleResponse(const std::weak_ptr<Attempt>& weakAttempt, const InterstitialNetwork::Ad& ad) {
    const auto attempt = weakAttempt.lock();
    if (!attempt) return;  // timed out, or has already responded
    Preparation& preparation = *attempt->preparation;
    if (ad && !ad->screen.empty() && ad->screen != preparation.screen) return;
    // A network may respond twice while `prepareInterstitial` is still running. Ignore the second response.
    if (std::erase(state->attempts, attempt) == 0) return;
    if (ad) {
        state->prepared.push_back({ad, attempt->network});
        return conclude(preparation, true);
    }
    tryNextNetwork(*attempt);
    if (!attempt->hasSuccessor) conclude(preparation, false);
}

void startAttempt(const std::shared_ptr<Preparation>& preparation) {
    const auto attempt = std::make_shared<Attempt>(Attempt{preparation, preparation->networks.front()});
    preparation->networks.pop_front();
    state->attempts.push_back(attempt);
    const std::weak_ptr<Attempt> weakAttempt = attempt;
    attempt->fallbackTimer = ServiceTimer({.duration = kFallbackDelay, .onTick = [weakAttempt] {
                                               if (const auto slow = weakAttempt.lock())
                                                   tryNextNetwork(*slow);
                                           }});
    attempt->timeout = ServiceTimer(
        {.duration = kNetworkTimeout, .onTick = [weakAttempt] { handleResponse(weakAttempt, nullptr); }});
    attempt->startTimer = ServiceTimer({.onTick = [weakAttempt] {
        const auto begun = weakAttempt.lock();
        InterstitialNetwork& network = *state->networks.at(begun->network).network;
        network.prepareInterstitial(begun->preparation->screen,
                                    [weakAttempt](auto& ad) { handleResponse(weakAttempt, ad); });
    }});
}

void prepareNext() {
    if (state->isPreparing || state->isOnScreen || state->queue.empty()) return;
    state->isPreparing = true;
    const auto preparation = std::make_shared<Preparation>(Preparation{.screen = state->queue.front()});
    Screen& screen = state->screens[preparation->screen];
    if (screen.prob > 0) {
        screen.networkOrder = drawOrder(screen.candidates);
        preparation->networks.assign(screen.networkOrder.begin(), screen.networkOrder.end());
        if (screen.networkOrder.empty())
            reportAd("ZBAds :: WARNING :: No networks configured for " + preparation->screen);
    }
    if (preparation->networks.empty())
        conclude(*preparation, false);
    else
        startAttempt(preparation);
}

void onResume() {
    const double suspendedTime = Clock::wallTime() - state->suspendedAt;
    // The frame clock usually stops during a suspension. Time in the background also counts for the cut-off.
    const double frameTime = Clock::frameTimestamp() / 1000 - state->frameTimeAtSuspension;
    state->lastRequestTime -= std::max(suspendedTime - frameTime, 0.0);
    if (suspendedTime > kMaxAdSuspension && state->isOnScreen) onClosed();
    if (suspendedTime <= kCacheLifetime) return;
    for (const auto& [ad, network] : std::vector(state->prepared)) {
        bool isValid = true;
        Errors::protect([&] { isValid = state->networks.at(network).network->validateCache(ad); });
        if (!isValid) drop(ad);
    }
    prepareMissingAds();
}

}  // namespace

void start() {
    state.emplace();
    const Json counter = ZBTableToFile::readMap(kCounterFile);
    if (const Json& count = fieldIn(counter, "showCount"); count.is_number())
        state->showCount = static_cast<int>(std::clamp(count.get<double>(), 0.0, 1e9));
    state->suspendedAt = Clock::wallTime();
    state->suspend = Application::on(Application::Event::kSuspend, [] {
        state->suspendedAt = Clock::wallTime();
        state->frameTimeAtSuspension = Clock::frameTimestamp() / 1000;
    });
    state->resume = Application::on(Application::Event::kResume, onResume);
}

void stop() { state.reset(); }

void addNetwork(const AdsDocument::Network& entry, AdNetwork& network) {
    if (!entry.interstitial || !network.interstitials()) return;
    const auto setUp = [&] { network.init(entry.params, {.close = onClosed, .invalidate = invalidate}); };
    if (setUpNetwork(entry.name, setUp))
        state->networks.insert_or_assign(entry.name, Entry{*entry.interstitial, network.interstitials()});
}

void addScreens(const AdsDocument& document) {
    state->showAfterCalls = document.showAfterCalls;
    if (!document.screens) return;
    auto rules = *document.screens;
    rules.try_emplace(kDefaultScreen,
                      AdsDocument::Screen{.prob = 0.3, .initialLoadPriority = -1, .ignoreCutOff = true});
    std::multimap<double, std::string> first;
    for (const auto& [name, rule] : rules) {
        Screen screen{.prob = rule.prob,
                      .cutOff = rule.ignoreCutOff ? -1 : document.cutOffTimer,
                      .candidates = candidatesFor(rule),
                      .keepsAdReady = document.screens->contains(name)};
        screen.networkOrder = drawOrder(screen.candidates);
        state->screens.insert_or_assign(name, std::move(screen));
        if (rule.initialLoadPriority >= 0) first.emplace(rule.initialLoadPriority, name);
    }
    for (const auto& [priority, name] : first) prepare(name);
}

bool showInterstitial(const std::string& key) {
    const auto skip = [](const char* reason) {
        reportAd(std::string("ZBAds :: WARNING :: ").append(reason));
        return false;
    };
    ++state->showCount;
    ZBTableToFile::write({{"showCount", state->showCount}}, kCounterFile);
    if (state->showCount <= state->showAfterCalls) return skip("Still skipping calls");
    if (state->isOnScreen) return skip("Interstitial currently on screen, ignoring call");
    if (state->screens.empty()) return skip("Unknown screen, ZBInterstitial not configurated");

    const std::string& name = configuredScreen(key);
    Screen& screen = state->screens[name];
    screen.keepsAdReady = true;
    state->waitingScreens.insert(name);
    const double now = Clock::frameTimestamp() / 1000;
    if (now - state->lastRequestTime < screen.cutOff) return false;
    state->lastRequestTime = now;
    if (readyFor(name)) return showReady(name);
    if (showPreloaded(name)) return true;
    screen.showWhenReady = true;
    prepare(name);
    return true;
}

bool hasInterstitialReady(const std::string& screen) {
    return !state->screens.empty() && readyFor(configuredScreen(screen));
}

void ignorePendingInterstitial() {
    if (state) state->waitingScreens.clear();  // a screen that exits after `stop` may call this
}

void printDebugInformation() {
    reportAd("screensNetworkList");
    for (const auto& [name, screen] : state->screens)
        reportAd(fmt::format("{}: {}", name, fmt::join(screen.networkOrder, ", ")));
    reportAd("screensCache");
    for (const auto& [name, screen] : state->screens) {
        reportAd(name + ": ");
        for (const auto& [ad, network] : state->prepared)
            if (std::ranges::find(screen.networkOrder, network) != screen.networkOrder.end() &&
                (ad->screen.empty() || ad->screen == name))
                reportAd(fmt::format("\t[{} - {}/{}]", fmt::ptr(ad.get()), network,
                                     ad->screen.empty() ? "nil" : ad->screen));
    }
}

}  // namespace ZBInterstitial
