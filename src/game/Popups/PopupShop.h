// A shop for one kind of goods, such as energy or potions. It sells packs of different sizes.
#pragma once

#include <string_view>

#include "zblibrary/screens/Popup.h"

class PopupShop : public BoxPopup {
public:
    // `credit` is kCreditPotion, kCreditBomb, kCreditHints, kCreditEnergy, kCreditCoins or kCreditDiamonds.
    PopupShop(ZBContentStack& stack, std::string_view credit);
};
