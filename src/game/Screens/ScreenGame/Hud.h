// What stands over a continent's map: the hero's state, how much of the continent is found, and the ways to
// the other continents, the workshop and the settings.
#pragma once

#include "game/Widgets/FoundCount.h"
#include "game/Widgets/PlayerHud.h"

class Hud : public PlayerHud {
public:
    explicit Hud(const Pickups& pickups);

    // The tutorial hides some of these.
    Group& levelInfo() const { return *levelInfo_; }
    ButtonWidget& worldButton() const { return *worldButton_; }
    ButtonWidget& settingsButton() const { return *settingsButton_; }

private:
    void addLevelInfo();
    void addButtons();

    Group* levelInfo_;
    FoundCount* digSites_;
    ButtonWidget* worldButton_;
    ButtonWidget* settingsButton_;
    Subscription siteFoundSubscription_;
};
