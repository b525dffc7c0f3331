// The screen of a dig site: one visit, the HUD over it, and the popups that a dig leads to.
#pragma once

#include <string>

#include "game/Screens/PlayingScreen.h"

class Game2;
class Hud2;

class ScreenGame2 : public PlayingScreen {
public:
    struct Params {
        double fadeOutTime = 200;  // ms in which the screen appears
        Color fadeColor{0, 0, 0, 1};
    };
    explicit ScreenGame2(const Params& params);
    ScreenGame2() : ScreenGame2(Params{}) {}

    void onEnter() override;

    Game2& game() const { return *game_; }
    Hud2& hud() const { return *hud_; }

private:
    void onBackKey() override;
    void save() override;
    void close() override;
    void listen();
    void levelUp();
    void openChest(const std::string& content);
    void leaveWithPickupsFor(Scenes::Maker next);
    void die();

    Game2* game_;
    Hud2* hud_;
};

// With the key of its reward, after the player has seen it.
inline const Notification<std::string> kChestFoundNotification{"kChestFoundNotification"};

// The screen is there, and a moment later the player can act.
inline const Notification<ScreenGame2*> kDigSiteCreatedNotification{"kSceneCreatedNotification"};
inline const Notification<ScreenGame2*> kDigSiteEnterNotification{"kDigSiteEnterNotification"};
