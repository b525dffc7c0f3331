// Everything that is for sale, and what the player has of the things that he uses up.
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

    std::vector<std::pair<std::string_view, UpdatableText*>> consumables_;  // by credit
};
