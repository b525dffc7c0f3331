// What the screens on which the hero lives on have in common: his energy grows, and whatever he lacks is
// sold.
#pragma once

#include "zblibrary/life/ZBScreen.h"

class GameScreen : public ZBScreen {
public:
    void onEnter() override;
    void onExit() override;

    using ZBScreen::popups;  // the tutorial looks at what is open
};
