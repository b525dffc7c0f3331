// Offers energy for a post about the game on the social network.
#pragma once

#include "game/Popups/OfferPopup.h"

class PopupFacebookShareOffer : public OfferPopup {
public:
    explicit PopupFacebookShareOffer(ZBContentStack& stack);

private:
    void share();
};
