// The shape of every network that has a page with other games.
#pragma once

#include "platform/Callback.h"

class MoreGamesNetwork {
public:
    virtual ~MoreGamesNetwork() = default;

    virtual void registerMoreGamesClosedListener(Callback<void()> listener) = 0;
    virtual void showMoreGames() = 0;
};
