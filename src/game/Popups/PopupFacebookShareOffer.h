// Energy for a post about the game on the player's wall.
#pragma once

#include "game/Popups/OfferPopup.h"

class PopupFacebookShareOffer : public OfferPopup {
public:
    explicit PopupFacebookShareOffer(ZBContentStack& stack);

private:
    void share();
};
