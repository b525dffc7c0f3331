// The screen of the current continent: its map, the HUD over it, and the roads to everywhere else.
#pragma once

#include "game/Configs/Sheets.h"
#include "game/Screens/CellMapScreen.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"

class Game;
class Hud;
struct SoundInfo;

class ScreenGame : public CellMapScreen {
public:
    static constexpr const char* kPictures[] = {ScreenGameStylesheet::tilesImageSheet,
                                                ScreenGameStylesheet::fogImageSheet, Sheets::hudImageSheet};

    ScreenGame();

    void onOverlayEnded() override;

    void goToFinalCutScene();  // the end of the game

    Game& game() const { return *game_; }
    Hud& hud() const { return *hud_; }

private:
    void onStart() override;
    void onStop() override;
    void onBackKey() override { showSettings(); }
    void saveVisit() override;
    void listenToRequests();
    void showSettings();

    Game* game_;
    Hud* hud_;
    const SoundInfo* music_;
};

// The screen is there, and a moment later the player can act.
inline const Notification<ScreenGame*> kContinentCreatedNotification{"kSceneCreatedNotification"};
inline const Notification<ScreenGame*> kContinentEnterNotification{"kContinentEnterNotification"};
