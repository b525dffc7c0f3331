// The player's switches: a scene of its own behind the title, or an overlay over a screen of the game.
#pragma once

#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/screens/ZBScreen.h"

class ScreenSettings : public ZBScreen {
public:
    // For settings that lie over a game.
    struct Params {
        bool inGame = false;
        WeakRef<Node> coveredContent;  // of the screen beneath, hidden until the player goes back to it
        const SoundInfo* BGMSound = nullptr;  // the music of the screen beneath; left out: that of the title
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
    Node* backToGameButton_ = nullptr;  // of an overlay; hidden when there is no game any more to go back to
};
