// The settings: a separate screen when opened from the title, or an overlay over a running game.
#pragma once

#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/screens/ZBScreen.h"

class ScreenSettings : public ZBScreen {
public:
    // Only needed if the settings are opened over a running game, not from the title.
    struct Params {
        bool inGame = false;
        // Content of the screen below. Hidden until the player returns to the game.
        WeakRef<Node> coveredContent;
        // Music of the screen below; default: the title music.
        const SoundInfo* BGMSound = nullptr;
    };
    ScreenSettings() : ScreenSettings(Params{}) {}
    explicit ScreenSettings(const Params& params);

private:
    void onBackKey() override;
    void addSwitches();
    void addButtons();
    void backToGame();
    void backToTitle();
    void askToReset();
    void reset();

    Params params_;
    Node* backToGameButton_ = nullptr;  // null without `inGame`; hidden after the game data was deleted
};
