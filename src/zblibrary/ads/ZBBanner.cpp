#include "zblibrary/ads/ZBBanner.h"

#include <algorithm>
#include <random>
#include <utility>

#include "platform/Timer.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/core/ZBNotification.h"

namespace ZBBanner {

namespace {

constexpr double kTimeLimit = 15'000;  // ms that a network has

struct Entry {
    std::string name;
    AdsDocument::SelectionRule share;
    BannerNetwork* network;
};

struct State {
    double cyclingPeriod = 30;  // s
    std::vector<Entry> entries;
    BannerLayout place;

    std::vector<size_t> toAsk;      // until one of them has a banner
    std::optional<size_t> current;  // whose banner is wanted on the screen
    int request = 0;                // the latest request
    bool isAsking = false;          // no answer to it yet, though its banner may not be wanted any more
    bool isNextWanted = false;      // once the latest request has been answered
    ServiceTimer limit, cycle;
    Random random{std::random_device{}()};
};
Service<State> state{"ZBBanner"};

void hideOf(size_t index) {
    Errors::protect([&] { state->entries[index].network->hideBanner(); });
}

void askNext();

void take(size_t index, int request, bool isLoaded) {
    if (!state) return;
    if (!state->isAsking || request != state->request) {
        // What is shown may be refreshed.
        if (!isLoaded || index == state->current) return;
        reportAd("ZBBanner :: Warning :: Somehow reached an unreachable state (late response)");
        return hideOf(index);
    }
    state->limit.cancel();
    state->isAsking = false;
    const bool isWanted = state->current.has_value();
    if (isLoaded && !isWanted) hideOf(index);
    if (std::exchange(state->isNextWanted, false)) return showBanner();
    if (!isWanted) return;
    if (!isLoaded) {
        hideBanner();
        askNext();
    } else if (state->cyclingPeriod > 0) {
        state->cycle = ServiceTimer({.duration = state->cyclingPeriod * 1000, .onTick = showBanner});
    }
}

// One is drawn, the others follow; among them the first gets a second chance, though never twice in a row.
std::vector<size_t> drawOrder(const std::vector<AdsDocument::SelectionRule>& shares) {
    std::vector<size_t> networks = order(shares, state->random);
    if (networks.size() < 2) return networks;
    const auto priority = [&](size_t index) { return shares[index].backfillPriority; };
    const size_t first = networks.front();
    if (priority(first) > 0)
        networks.insert(
            std::ranges::upper_bound(networks.begin() + 2, networks.end(), priority(first), {}, priority),
            first);
    return networks;
}

void askNext() {
    if (state->toAsk.empty()) return;
    const size_t index = state->toAsk.front();
    state->toAsk.erase(state->toAsk.begin());
    state->current = index;
    state->isAsking = true;
    const auto answer = [index, request = ++state->request](bool isLoaded) {
        take(index, request, isLoaded);
    };
    state->limit = ServiceTimer({.duration = kTimeLimit, .onTick = [answer] { answer(false); }});
    if (!Errors::protect([&] { state->entries[index].network->showBanner(state->place, answer); }))
        answer(false);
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
    if (state->isAsking) {
        state->isNextWanted = true;
        return;
    }
    hideBanner();
    std::vector<AdsDocument::SelectionRule> shares;
    for (const Entry& entry : state->entries) shares.push_back(entry.share);
    state->toAsk = drawOrder(shares);
    if (std::ranges::none_of(shares, [](const auto& share) { return share.weight > 0; }))
        return reportAd(
            "ZBAds :: Warning : Trying to display banner from unavailable network or no network enabled");
    askNext();
}

void hideBanner() {
    state->isNextWanted = false;
    state->cycle.cancel();
    if (const auto shown = std::exchange(state->current, std::nullopt)) hideOf(*shown);
}

void setBannerPosition(Point position) { state->place.position = position; }
void setAnchorPoint(Point anchor) { state->place.anchor = anchor; }

}  // namespace ZBBanner
