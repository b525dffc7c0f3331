// Offers to buy energy when the player doesn't have enough.
#pragma once

#include "game/Popups/OfferPopup.h"

class PopupEnergyOffer : public OfferPopup {
public:
    explicit PopupEnergyOffer(ZBContentStack& stack);

    // Replaces this popup with a video offer. Does nothing if the player can't watch a video now. Only tests
    // call this function and the next one, because the popup has no button for free offers.
    void showFreeOffersPopup();
    void showNoFreeOffersPopup();

private:
    void buy();
};
