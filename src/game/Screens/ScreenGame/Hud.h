// The HUD of the continent map: the hero's state, what was found on the continent, and the buttons to the
// other continents, the workshop and the settings.
#pragma once

#include "game/Widgets/FoundCount.h"
#include "game/Widgets/PlayerHud.h"

class Hud : public PlayerHud {
public:
    explicit Hud(const Pickups& pickups);

    // The tutorial hides these parts.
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
