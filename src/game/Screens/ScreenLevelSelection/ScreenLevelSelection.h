// The globe: the player looks over the five continents and flies to one that his balloon can reach.
#pragma once

#include <optional>

#include "game/Screens/ScreenLevelSelection/ContinentPage.h"
#include "platform/Scene.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/scroll/ScrollList.h"
#include "zblibrary/widgets/ButtonWidget.h"

class ScreenLevelSelection : public Scene {
public:
    ScreenLevelSelection();

    void onEnter() override;
    void onExit() override;

private:
    void addSea();
    void addPages();
    ButtonWidget& addArrow(const char* id, int step);
    void showArrows(const Node& page);
    void select(ContinentPage& page);
    void showBalloonFor(const ContinentLevel& continent);
    void goToMap();

    Group& content_;
    ScrollList* pages_;
    ButtonWidget* nextButton_ = nullptr;
    ButtonWidget* previousButton_ = nullptr;
    ZBContentStack& contentStack_;
    Tween drifting_;
    Subscription backKey_;
    Subscription shopRequests_;
};
