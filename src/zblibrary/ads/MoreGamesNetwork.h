// Interface for ad networks with a page that shows other games.
#pragma once

#include "platform/Callback.h"

class MoreGamesNetwork {
public:
    virtual ~MoreGamesNetwork() = default;

    virtual void registerMoreGamesClosedListener(Callback<void()> listener) = 0;
    virtual void showMoreGames() = 0;
};
