// The screen of a dig site: its map, its HUD, and the popups that open during a visit.
#pragma once

#include "game/Configs/Sheets.h"
#include "game/Screens/CellMapScreen.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"

class Game2;
class Hud2;

class ScreenGame2 : public CellMapScreen {
public:
    static constexpr const char* kPictures[] = {ScreenGame2Stylesheet::blockImageSheet,
                                                Sheets::hudImageSheet};

    explicit ScreenGame2(const ScreenFade& appearance = {});

    Game2& game() const { return *game_; }
    Hud2& hud() const { return *hud_; }

private:
    void onStart() override;
    void onBackKey() override;
    void saveVisit() override;
    void listenToRequests();
    void leaveWithPickupsFor(Scenes::Factory next, bool waitForPopups = false);
    void die();

    Game2* game_;
    Hud2* hud_;
    Subscription leaveSubscription_;  // waits until the last popup is closed, then opens the forge
};

// Sent when the screen has been built, before it is shown.
inline const Notification<ScreenGame2*> kDigSiteCreatedNotification{"kSceneCreatedNotification"};
// Sent when the screen has replaced the previous one.
inline const Notification<ScreenGame2*> kDigSiteEnterNotification{"kDigSiteEnterNotification"};
