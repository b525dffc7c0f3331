// Base class of the map, dig site, continent selection, workshop and revive screens. Updates the player's
// energy regularly, and opens the shop popup when kShowShopPopupNotification is sent.
#pragma once

#include <string>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/screens/ZBScreen.h"

class InGameScreen : public ZBScreen {
public:
    void onEnter() override;
    void onExit() override;

    using ZBScreen::popups;  // public for the tutorial, which checks for open popups

protected:
    // The screen's name in the notifications below, such as "Screens.ScreenGame.ScreenGame". The continent
    // selection also sends it to analytics.
    std::string path() const;
};

// Sent with the screen's path when the player enters or leaves an InGameScreen. The workshop sends only
// kSceneEnterNotification, and the revive screen sends neither.
inline const Notification<std::string, InGameScreen*> kSceneEnterNotification{"kSceneEnterNotification"};
inline const Notification<std::string, InGameScreen*> kSceneExitNotification{"kSceneExitNotification"};
