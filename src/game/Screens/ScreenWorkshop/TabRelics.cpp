#include "game/Screens/ScreenWorkshop/TabRelics.h"

#include "game/Popups/RelicStyles.h"
#include "game/Screens/ScreenWorkshop/ListCellRelic.h"

namespace {
constexpr Rect kRelicListRect{-204, -108, 408, 216};
}

TabRelics::TabRelics() {
    panel.add<BoxGroup>({.style = GeneralStylesheet::box::RelicsTabInnerBox, .size = {420, 220}});
    const auto groups = DBInfoManager::getAllRelicsGroups();
    list_ =
        &addClippedGroup(kRelicListRect)
             .add<ScrollList>(
                 {.style = RelicStyles::Vertical,
                  .numItems = static_cast<int>(groups.size()),
                  .itemCallback = [&](int index) { return std::make_unique<ListCellRelic>(groups[index]); },
                  .center = {0, 0},
                  .disableLazy = true});
}

void TabRelics::onStart() { list_->alignWithMinBorder(); }
