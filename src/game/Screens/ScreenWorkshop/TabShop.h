// The shop tab: everything that is for sale, and how many potions, bombs and hints the player has.
#pragma once

#include <utility>
#include <vector>

#include "game/Screens/ScreenWorkshop/TabBox.h"
#include "zblibrary/widgets/UpdatableText.h"

class TabShop : public TabBox {
public:
    TabShop();

private:
    void onStart() override;
    void addConsumables();

    // The name of each item, such as kCreditPotion, and the text that shows how many the player has.
    std::vector<std::pair<std::string_view, UpdatableText*>> consumables_;
};
