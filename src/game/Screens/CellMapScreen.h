// Base class of the continent map and the dig site. It opens popups and ads when a notification requests
// them, and saves the player's changes to the map.
#pragma once

#include "game/Screens/InGameScreen.h"
#include "zblibrary/audio/ZBAudio.h"

class CellMapScreen : public InGameScreen {
public:
    void onEnter() final;
    void onExit() final;
    void onOverlayBegan() override { multitouch_.cancel(); }
    void onOverlayEnded() override { multitouch_ = Touches::requestMultitouch(); }

protected:
    CellMapScreen();

    virtual void saveVisit() = 0;

    // Fades out the music in `from`, and plays `to`. When music that was faded out is played again, it
    // continues at the same position.
    static void changeMusic(const SoundGroup& from, const SoundInfo& to);

private:
    void onLeaving() override;
    // Called when the player leaves the screen, and when the game is suspended or quits.
    void saveUnlessReset();

    Subscription multitouch_;
    bool wasReset_ = false;  // the game data was reset, so the old map must not be saved any more
};
