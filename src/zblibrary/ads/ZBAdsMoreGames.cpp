#include "zblibrary/ads/ZBAdsMoreGames.h"

#include <algorithm>
#include <random>

#include "zblibrary/core/Service.h"

namespace ZBAdsMoreGames {

namespace {

struct State {
    std::vector<MoreGamesNetwork*> networks;
    std::vector<double> weights;  // in the order of `networks`
    Random random{std::random_device{}()};
};
Service<State> state{"ZBAdsMoreGames"};

}  // namespace

void start() { state.emplace(); }
void stop() { state.reset(); }

void addNetwork(const AdsDocument::Network& entry, AdNetwork& network) {
    if (!entry.moreGamesWeight || !network.moreGames()) return;
    const auto setUp = [&] {
        if (!network.init(entry.params, {})) return;
        network.moreGames()->registerMoreGamesClosedListener(
            [] { ZBNotification::announce(kMoreGamesClosedNotification); });
        state->networks.push_back(network.moreGames());
        state->weights.push_back(*entry.moreGamesWeight);
    };
    setUpNetwork(entry.name, setUp);
}

bool hasMoreGamesNetwork() {
    return std::ranges::any_of(state->weights, [](double weight) { return weight > 0; });
}

void showMoreGames() {
    if (const auto index = weightedRandomIndex(state->weights, state->random))
        state->networks[*index]->showMoreGames();
}

}  // namespace ZBAdsMoreGames
