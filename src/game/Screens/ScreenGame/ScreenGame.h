// The screen of the current continent: its map, the HUD over it, and the roads to everywhere else.
#pragma once

#include <vector>

#include "platform/Scene.h"
#include "zblibrary/life/ZBContentStack.h"

class Game;
class Hud;
struct SoundInfo;

class ScreenGame : public Scene {
public:
    ScreenGame();

    void onEnter() override;
    void onExit() override;
    void onOverlayBegan() override { content_.visible = false; }
    void onOverlayEnded() override { blockedBackKey_.end(); }

    void goToFinalCutScene();  // the end of the game

    Game& game() const { return *game_; }
    Hud& hud() const { return *hud_; }
    ZBContentStack& contentStack() const { return contentStack_; }

private:
    void listen();
    void save();
    void leaveFor(Scenes::Maker next);
    void showSettings();

    Group& content_;
    Game* game_;
    Hud* hud_;
    ZBContentStack& contentStack_;
    const SoundInfo* music_;
    bool wasReset_ = false;  // what is still on the screen is the old game
    Subscription backKey_;
    Subscription blockedBackKey_;  // while the settings come and go
    std::vector<Subscription> listening_;
};

// The screen is there, and a moment later the player can act.
inline const Notification<ScreenGame*> kContinentCreatedNotification{"kSceneCreatedNotification"};
inline const Notification<ScreenGame*> kContinentEnterNotification{"kContinentEnterNotification"};
