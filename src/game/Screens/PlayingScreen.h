// What the two screens of the journey, the continent and the dig site, have in common: the popups and ads
// that anything may ask for, and the care for what the player has reached.
#pragma once

#include "game/Screens/GameScreen.h"
#include "zblibrary/audio/ZBAudio.h"

class PlayingScreen : public GameScreen {
public:
    void onEnter() final;
    void onExit() final;
    void onOverlayBegan() override { severalFingers_.end(); }
    void onOverlayEnded() override { severalFingers_ = Touches::requestMultitouch(); }

protected:
    PlayingScreen();

    virtual void saveVisit() = 0;

    // In place of the other screen's, which goes on from there at the next visit.
    static void changeMusic(const SoundGroup& from, const SoundInfo& to);

private:
    void onLeaving() override;
    void keep();  // when the program rests or ends and when the screen is left: the program may not come back

    Subscription severalFingers_;
    bool wasReset_ = false;  // what is still on the screen is the old game
};
