#include "game/Screens/ScreenWorkshop/TabForge.h"

#include <algorithm>

#include "game/Screens/ScreenWorkshop/ForgeMaterials.h"
#include "game/Screens/ScreenWorkshop/ForgeStyles.h"
#include "game/Screens/ScreenWorkshop/WorkshopNotifications.h"
#include "zblibrary/economy/ZBShop.h"

namespace {

constexpr Point kMaterialsPosition{-160, -90};
constexpr Rect kBlueprintListRect{-90, -110, 304, 219};
constexpr double kSlideTime = 250;  // ms in which a used blueprint slides out of the list

}  // namespace

TabForge::TabForge(ZBRealWorldClocks& clocks) {
    panel.add<ForgeMaterials>().moveTo(kMaterialsPosition);
    panel.add<Image>({.image = ForgeStyles::imageSheet, .frame = "forge_hearth"})
        .moveTo(kBlueprintListRect.center());
    if (const auto blueprints = DBInfoManager::getAvailableBlueprints(); !blueprints.empty()) {
        const auto newCell = [&](int index) {
            auto cell = std::make_unique<ListCellForge>(ListCellForge::Params{
                .blueprint = blueprints[index], .clocks = clocks, .onUsedUp = [this](auto& used) {
                    removeCell(used);
                }});
            cell->start();
            return cell;
        };
        list_ = &addClippedGroup(kBlueprintListRect)
                     .add<ScrollList>({.style = ForgeStyles::Vertical,
                                       .numItems = static_cast<int>(blueprints.size()),
                                       .itemCallback = newCell,
                                       .center = {0, 0},
                                       .disableLazy = true});
        list_->x = kBlueprintListRect.center().x;
        clocks.update();
    }
    ZBNotification::announce(kWorkshopForgeTabCreatedNotification, this);
}

std::vector<ListCellForge*> TabForge::cells() const {
    std::vector<ListCellForge*> cells;
    if (list_)
        for (Node* item : list_->getItems()) cells.push_back(static_cast<ListCellForge*>(item));
    return cells;
}

void TabForge::onStart() {
    if (list_) list_->alignWithMinBorder();
    listen(kNotificationDidBuy, [this](auto&) {
        for (ListCellForge* cell : cells()) cell->updateStatus();
    });
}

void TabForge::onStop() {
    for (ListCellForge* cell : cells()) cell->stop();
}

void TabForge::removeCell(ListCellForge& cell) {
    const auto all = cells();
    const auto index = static_cast<int>(std::ranges::find(all, &cell) - all.begin());
    list_->removeItemFromList(index, true, [&cell](Node&, Callback<void()> onDone) {
        cell.tweens.start("leave", Tween::to(cell, {.x = cell.x + cell.width(),
                                                    .time = kSlideTime,
                                                    .easing = Easing::inBack,
                                                    .onComplete = std::move(onDone)}));
    });
}
