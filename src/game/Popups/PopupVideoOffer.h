// Energy for watching a video to its end.
#pragma once

#include "game/Popups/OfferPopup.h"
#include "zblibrary/widgets/StateButton.h"

class PopupVideoOffer : public OfferPopup {
public:
    explicit PopupVideoOffer(ZBContentStack& stack);

private:
    void update();  // again and again until there is a video
    void watch();

    StateButton<bool>& watchButton_;  // true while there is one to watch
    StyledText& timesLeft_;
};
