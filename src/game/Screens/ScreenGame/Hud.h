// What stands over a continent's map: the hero's state, how much of the continent is found, and the ways to
// the other continents, the workshop and the settings.
#pragma once

#include "game/Widgets/PlayerHud.h"

class Hud : public PlayerHud {
public:
    Hud();

    // The tutorial hides some of these.
    Group& levelInfo() const { return *levelInfo_; }
    ButtonWidget& worldButton() const { return *worldButton_; }
    ButtonWidget& settingsButton() const { return *settingsButton_; }

private:
    // A kind of thing to find: how many of how many.
    class Progress : public Group {
    public:
        Progress(const char* icon, double place);
        void show(int found, int total);

    private:
        StyledText* text_;
        Node* check_;
    };

    void addLevelInfo();
    void addButtons();

    Group* levelInfo_;
    Progress* digSites_;
    ButtonWidget* worldButton_;
    ButtonWidget* settingsButton_;
    Subscription found_;
};
