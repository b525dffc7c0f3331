// What the two screens of the journey, the continent and the dig site, have in common: the popups and ads
// that anything may ask for, and the care for what the player has reached.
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

    // In place of the other screen's, which goes on from there at the next visit.
    static void changeMusic(const SoundGroup& from, const SoundInfo& to);

private:
    void onLeaving() override;
    void saveUnlessReset();  // when the program rests or ends and when the screen is left: the program may
                             // not come back

    Subscription multitouch_;
    bool wasReset_ = false;  // what is still on the screen is the old game
};
