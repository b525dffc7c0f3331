// An ad network's page that shows other games. `AdNetwork::moreGames` returns this interface.
#pragma once

#include "platform/Callback.h"

class MoreGamesNetwork {
public:
    virtual ~MoreGamesNetwork() = default;

    virtual void registerMoreGamesClosedListener(Callback<void()> listener) = 0;
    virtual void showMoreGames() = 0;
};
