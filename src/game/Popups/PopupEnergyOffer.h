// The energy is used up: does the player want more?
#pragma once

#include "zblibrary/life/Popup.h"

class PopupEnergyOffer : public BoxPopup {
public:
    explicit PopupEnergyOffer(ZBContentStack& stack);

private:
    void dismiss() override;
    void buy();
};
