// The relics tab: all collections of relics, with their rewards.
#pragma once

#include "game/Screens/ScreenWorkshop/TabBox.h"
#include "zblibrary/scroll/ScrollList.h"

class TabRelics : public TabBox {
public:
    TabRelics();

private:
    void onStart() override;

    ScrollList* list_;
};
