// The forge tab: the player's blueprints and materials.
#pragma once

#include <vector>

#include "game/Screens/ScreenWorkshop/ListCellForge.h"
#include "game/Screens/ScreenWorkshop/TabBox.h"
#include "zblibrary/scroll/ScrollList.h"

class TabForge : public TabBox {
public:
    explicit TabForge(ZBRealWorldClocks& clocks);

    std::vector<ListCellForge*> cells() const;

private:
    void onStart() override;
    void onStop() override;
    void removeCell(ListCellForge& cell);

    ScrollList* list_ = nullptr;  // null if there were no blueprints when the tab was built
};
