// The screen of the current continent: its map, the HUD over it, and the roads to everywhere else.
#pragma once

#include "game/Screens/PlayingScreen.h"

class Game;
class Hud;
struct SoundInfo;

class ScreenGame : public PlayingScreen {
public:
    ScreenGame();

    void onEnter() override;
    void onOverlayBegan() override { content_.visible = false; }
    void onOverlayEnded() override { blockedBackKey_.end(); }

    void goToFinalCutScene();  // the end of the game

    Game& game() const { return *game_; }
    Hud& hud() const { return *hud_; }

private:
    void onBackKey() override { showSettings(); }
    void save() override;
    void close() override;
    void listen();
    void showSettings();

    Game* game_;
    Hud* hud_;
    const SoundInfo* music_;
    bool wasReset_ = false;        // what is still on the screen is the old game
    Subscription blockedBackKey_;  // while the settings come and go
};

// The screen is there, and a moment later the player can act.
inline const Notification<ScreenGame*> kContinentCreatedNotification{"kSceneCreatedNotification"};
inline const Notification<ScreenGame*> kContinentEnterNotification{"kContinentEnterNotification"};
