// The continent selection: the player looks at the five continents and flies to one that the balloon can
// reach.
#pragma once

#include "game/Configs/Sheets.h"
#include "game/Screens/InGameScreen.h"
#include "game/Screens/ScreenLevelSelection/ContinentPage.h"
#include "zblibrary/scroll/ScrollList.h"
#include "zblibrary/widgets/ButtonWidget.h"

class ScreenLevelSelection : public InGameScreen {
public:
    static constexpr const char* kPictures[] = {Sheets::levelSelectionImageSheet};

    ScreenLevelSelection();

    void onExit() override;

private:
    void onStart() override;
    void onBackKey() override;
    void addSea();
    void addPages();
    ButtonWidget& addArrow(const char* id, int step);
    void showArrows(const Node& page);
    void select(ContinentPage& page);
    void showBalloonFor(const ContinentLevel& continent);
    void goToMap();

    ScrollList* pages_;
    ButtonWidget* nextButton_ = nullptr;
    ButtonWidget* previousButton_ = nullptr;
};
