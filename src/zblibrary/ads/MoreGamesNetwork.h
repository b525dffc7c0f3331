// The shape of every network that has a page with other games.
#pragma once

#include <functional>

class MoreGamesNetwork {
public:
    virtual ~MoreGamesNetwork() = default;

    virtual void registerMoreGamesClosedListener(std::function<void()> listener) = 0;
    virtual void showMoreGames() = 0;
};
