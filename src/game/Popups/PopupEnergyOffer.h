// The energy is used up: does the player want more?
#pragma once

#include "game/Popups/Popup.h"

class PopupEnergyOffer : public BoxPopup {
public:
    explicit PopupEnergyOffer(ZBContentStack& stack);

private:
    void onBackKey() override { close(); }
    void close();
    void buy();
};
