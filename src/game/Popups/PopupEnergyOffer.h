// The energy is used up: does the player want more? He can buy it, and earn some where there are videos or
// the social network.
#pragma once

#include "game/Popups/OfferPopup.h"

class PopupEnergyOffer : public OfferPopup {
public:
    explicit PopupEnergyOffer(ZBContentStack& stack);

private:
    void showFreeOffersPopup(void (*open)(ZBContentStack&));  // in place of this one
    void showNoFreeOffersPopup();
    void buy();
};
