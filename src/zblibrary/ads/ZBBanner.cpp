#include "zblibrary/ads/ZBBanner.h"

#include <algorithm>
#include <random>
#include <set>
#include <utility>
#include <vector>

#include "platform/Errors.h"
#include "platform/Timer.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/core/ZBMath.h"

namespace ZBBanner {

namespace {

constexpr double kTimeLimit = 15'000;  // ms that a network has

struct Entry {
    std::string network;
    AdsDocument::Share share;
};

struct State {
    Networks networks;
    double cyclingPeriod;          // s; not above 0: the first banner stays
    std::vector<Entry> entries{};  // by backfill priority
    BannerPlace place{};
    std::string current{};           // the network that shows a banner or is asked for one
    int request = 0;                 // the newest; older ones are over
    std::set<std::string> failed{};  // since the last draw
    Timer limit{}, cycle{};
    Random random{std::random_device{}()};
};

Service<State> state{"ZBBanner"};

void ask(const std::string& network);

void askAnyOf() {
    std::vector<Weighted> weights;
    for (size_t i = 0; i < state->entries.size(); ++i)
        weights.push_back({static_cast<double>(i), state->entries[i].share.weight});
    const auto drawn = drawNumberFromDistribution(weights, state->random);
    if (!drawn)
        return Errors::warn(
            "ZBAds :: Warning : Trying to display banner from unavailable network or no network enabled");
    state->failed.clear();
    ask(state->entries[static_cast<size_t>(*drawn)].network);
}

void take(const std::string& network, int request, bool isLoaded) {
    if (!state) return;
    if (request != state->request) {
        if (isLoaded && network != state->current) state->networks.at(network)->hideBanner();
        return;  // nobody waits for it any more
    }
    state->limit.cancel();
    if (isLoaded) {
        if (state->cyclingPeriod > 0)
            state->cycle = Timer({.duration = state->cyclingPeriod * 1000, .onTick = askAnyOf});
        return;
    }
    hideBanner();
    state->failed.insert(network);
    const auto next = std::find_if(state->entries.begin(), state->entries.end(), [](const Entry& entry) {
        return entry.share.backfillPriority > 0 && !state->failed.contains(entry.network);
    });
    if (next != state->entries.end()) ask(next->network);
}

void ask(const std::string& network) {
    hideBanner();
    state->current = network;
    const int request = state->request;
    const auto answer = [network, request](bool isLoaded) { take(network, request, isLoaded); };
    state->limit = Timer({.duration = kTimeLimit, .onTick = [answer] { answer(false); }});
    state->networks.at(network)->showBanner(state->place, answer);
}

}  // namespace

void start(const AdsDocument& document, Networks networks) {
    state.emplace(State{.networks = std::move(networks), .cyclingPeriod = document.cyclingPeriod});
    for (const AdsDocument::Network& network : document.networks)
        if (network.banner && state->networks.contains(network.name))
            state->entries.push_back({network.name, *network.banner});
    std::stable_sort(state->entries.begin(), state->entries.end(), [](const Entry& a, const Entry& b) {
        return a.share.backfillPriority < b.share.backfillPriority;
    });
}

void stop() {
    hideBanner();
    state.reset();
}

void showBanner(const BannerPlace& place) {
    if (!state) return;
    state->place = place;
    askAnyOf();
}

void hideBanner() {
    if (!state) return;
    ++state->request;
    state->limit.cancel();
    state->cycle.cancel();
    const std::string shown = std::exchange(state->current, "");
    if (!shown.empty()) state->networks.at(shown)->hideBanner();
}

}  // namespace ZBBanner
