// The collections of relics.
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
