// A continent in the selection: its image and the number of dig sites found, or a padlock if the player's
// balloon can't reach it.
#pragma once

#include <cstdint>

#include "game/World/ContinentLevelsManager.h"
#include "platform/Callback.h"
#include "platform/Tween.h"

class ContinentPage : public Group {
public:
    struct Params {
        const ContinentLevelsManager::Continent& continent;
        bool isLocked = false;
        Callback<void(ContinentPage&)> onTap;
    };
    explicit ContinentPage(const Params& params);

    const ContinentLevelsManager::Continent& continent() const { return continent_; }
    bool isLocked() const { return isLocked_; }

private:
    const ContinentLevelsManager::Continent& continent_;
    bool isLocked_;
    std::int64_t touchId_ = 0;
    Tween swaying_;
};
