// Sells one kind of goods where they are missing.
#pragma once

#include <string_view>
#include <vector>

#include "game/Popups/Popup.h"
#include "game/Popups/ShopRow.h"

class PopupShop : public BoxPopup {
public:
    // kCreditPotion, kCreditBomb, kCreditHints, kCreditEnergy, kCreditCoins or kCreditDiamonds.
    PopupShop(ZBContentStack& stack, std::string_view credit);

private:
    void onStart() override;
    void onStop() override;
    void onBackKey() override { close(); }
    void close();

    std::vector<ShopRow*> cells_;
};
