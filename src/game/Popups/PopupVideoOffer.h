// Offers energy for watching a video to its end.
#pragma once

#include "game/Popups/OfferPopup.h"
#include "zblibrary/widgets/StateButton.h"

class PopupVideoOffer : public OfferPopup {
public:
    explicit PopupVideoOffer(ZBContentStack& stack);

private:
    void update();  // repeated until a video is available
    void watch();

    StateButton<bool>& watchButton_;  // true: a video can be watched
    StyledText& timesLeft_;
};
