// What the screens on which the hero lives on have in common: his energy grows, and whatever he lacks is
// sold.
#pragma once

#include <string>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/screens/ZBScreen.h"

class InGameScreen : public ZBScreen {
public:
    void onEnter() override;
    void onExit() override;

    using ZBScreen::popups;  // the tutorial looks at what is open

protected:
    // "Screens.ScreenGame.ScreenGame": how others call this screen.
    std::string path() const;
};

// For whoever follows the player from outside: the screen's path, and the screen itself.
inline const Notification<std::string, InGameScreen*> kSceneEnterNotification{"kSceneEnterNotification"};
inline const Notification<std::string, InGameScreen*> kSceneExitNotification{"kSceneExitNotification"};
