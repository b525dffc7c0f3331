// The energy is used up: does the player want to buy more?
#pragma once

#include "game/Popups/OfferPopup.h"

class PopupEnergyOffer : public OfferPopup {
public:
    explicit PopupEnergyOffer(ZBContentStack& stack);

    // For who wants to give energy away, too: nothing in this popup leads there.
    void showFreeOffersPopup();  // a video in place of this popup, when there is one for the player
    void showNoFreeOffersPopup();

private:
    void buy();
};
