// The screen of the current continent: its map, its HUD, and the ways to other screens.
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

    void goToFinalCutScene();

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

// Sent when the screen has been built, before it is shown.
inline const Notification<ScreenGame*> kContinentCreatedNotification{"kSceneCreatedNotification"};
// Sent when the screen has replaced the previous one.
inline const Notification<ScreenGame*> kContinentEnterNotification{"kContinentEnterNotification"};
