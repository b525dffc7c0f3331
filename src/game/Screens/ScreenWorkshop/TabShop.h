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

    std::vector<std::pair<std::string_view, UpdatableText*>> consumables_;  // credit; text with its amount
};
