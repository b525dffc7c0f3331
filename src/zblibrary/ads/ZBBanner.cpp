#include "zblibrary/ads/ZBBanner.h"

#include <algorithm>
#include <random>
#include <utility>

#include "platform/Timer.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/core/ZBNotification.h"

namespace ZBBanner {

namespace {

constexpr double kNetworkTimeout = 15'000;  // ms to wait for a network before the next one is tried

struct Entry {
    std::string name;
    AdsDocument::SelectionRule rule;
    BannerNetwork* network;
};

struct State {
    double cyclingPeriod = 30;  // seconds until a new banner replaces the current one
    std::vector<Entry> entries;
    BannerLayout layout;

    std::vector<size_t> remaining;  // indices of the networks to try next, until one has a banner
    std::optional<size_t> current;  // index of the network whose banner is shown or loading
    int generation = 0;             // number of the last request, to recognise responses to earlier ones
    bool isWaiting = false;         // true until the network responds or times out, even after `hideBanner`
    bool hasQueuedRequest = false;  // if true, a new banner is requested when `isWaiting` becomes false
    ServiceTimer networkTimeout, cycleTimer;
    Random random{std::random_device{}()};
};
Service<State> state{"ZBBanner"};

void hideBannerOf(size_t index) {
    Errors::protect([&] { state->entries[index].network->hideBanner(); });
}

void requestNext();

void handleResponse(size_t index, int generation, bool isLoaded) {
    if (!state) return;
    if (!state->isWaiting || generation != state->generation) {
        // When a visible banner loads a new ad automatically, its network responds again. Ignore that.
        if (!isLoaded || index == state->current) return;
        reportAd("ZBBanner :: Warning :: Somehow reached an unreachable state (late response)");
        return hideBannerOf(index);
    }
    state->networkTimeout.cancel();
    state->isWaiting = false;
    const bool isWanted = state->current.has_value();
    if (isLoaded && !isWanted) hideBannerOf(index);
    if (std::exchange(state->hasQueuedRequest, false)) return showBanner();
    if (!isWanted) return;
    if (!isLoaded) {
        hideBanner();
        requestNext();
    } else if (state->cyclingPeriod > 0) {
        state->cycleTimer = ServiceTimer({.duration = state->cyclingPeriod * 1000, .onTick = showBanner});
    }
}

// Returns the order in which to try the networks. The first network gets a second attempt if its
// `backfillPriority` is above 0. At least one other network is tried before the second attempt.
std::vector<size_t> drawOrder(const std::vector<AdsDocument::SelectionRule>& rules) {
    std::vector<size_t> networks = randomNetworkOrder(rules, state->random);
    if (networks.size() < 2) return networks;
    const auto priority = [&](size_t index) { return rules[index].backfillPriority; };
    const size_t first = networks.front();
    if (priority(first) > 0)
        networks.insert(
            std::ranges::upper_bound(networks.begin() + 2, networks.end(), priority(first), {}, priority),
            first);
    return networks;
}

void requestNext() {
    if (state->remaining.empty()) return;
    const size_t index = state->remaining.front();
    state->remaining.erase(state->remaining.begin());
    state->current = index;
    state->isWaiting = true;
    const auto respond = [index, generation = ++state->generation](bool isLoaded) {
        handleResponse(index, generation, isLoaded);
    };
    state->networkTimeout =
        ServiceTimer({.duration = kNetworkTimeout, .onTick = [respond] { respond(false); }});
    if (!Errors::protect([&] { state->entries[index].network->showBanner(state->layout, respond); }))
        respond(false);
}

}  // namespace

void start() { state.emplace(); }

void stop() {
    if (state) hideBanner();
    state.reset();
}

void setCyclingPeriod(double seconds) { state->cyclingPeriod = seconds; }

void addNetwork(const AdsDocument::Network& entry, AdNetwork& network) {
    if (!entry.banner || !network.banners()) return;
    const auto setUp = [&] {
        network.init(entry.params, {.blockUI = [] { ZBNotification::announce(kZBWillBlockUI); }});
    };
    if (!setUpNetwork(entry.name, setUp)) return;
    std::erase_if(state->entries, [&](const Entry& each) { return each.name == entry.name; });
    state->entries.push_back({entry.name, *entry.banner, network.banners()});
}

void showBanner() {
    if (state->isWaiting) {
        state->hasQueuedRequest = true;
        return;
    }
    hideBanner();
    std::vector<AdsDocument::SelectionRule> rules;
    for (const Entry& entry : state->entries) rules.push_back(entry.rule);
    state->remaining = drawOrder(rules);
    if (std::ranges::none_of(rules, [](const auto& rule) { return rule.weight > 0; }))
        return reportAd(
            "ZBAds :: Warning : Trying to display banner from unavailable network or no network enabled");
    requestNext();
}

void hideBanner() {
    state->hasQueuedRequest = false;
    state->cycleTimer.cancel();
    if (const auto shown = std::exchange(state->current, std::nullopt)) hideBannerOf(*shown);
}

void setBannerPosition(Point position) { state->layout.position = position; }
void setAnchorPoint(Point anchor) { state->layout.anchor = anchor; }

}  // namespace ZBBanner
