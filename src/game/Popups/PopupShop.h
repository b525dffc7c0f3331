// Sells one kind of goods where they are missing.
#pragma once

#include <string_view>

#include "zblibrary/screens/Popup.h"

class PopupShop : public BoxPopup {
public:
    // kCreditPotion, kCreditBomb, kCreditHints, kCreditEnergy, kCreditCoins or kCreditDiamonds.
    PopupShop(ZBContentStack& stack, std::string_view credit);

    // Whether the player has the coins or diamonds for any of it.
    static bool canSell(std::string_view credit);
};
