#include "game/Screens/ScreenWorkshop/TabShop.h"

#include <fmt/format.h>

#include "game/Configs/BlocksConfig.h"
#include "game/Popups/ShopStyles.h"
#include "game/Screens/ScreenWorkshop/ShopCell.h"
#include "game/Widgets/ScreenRequests.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

const struct Goods {
    std::string_view credit;
    const char* imageName;
    std::string description;
} kGoods[] = {
    {kCreditPotion, "icon_healthpotion",
     fmt::format("Each one restores {} health points.", kPotionRecoverAmmount)},
    {kCreditBomb, "icon_bomb", "Damages everything up to 2 blocks away."},
    {kCreditHints, "icon_eye", "Show all hidden items within a mine or ruin."},
    {kCreditEnergy, "icon_energypotion", "Restores your Energy."},
    {kCreditCoins, "icon_coins", "Get more coins!"},
    {kCreditDiamonds, "icon_diamonds", "These magic diamonds can really help you out!"},
};

constexpr double kGoodsStep = 65;
constexpr double kGoodsShelfY = -14;
constexpr double kShelfScale = 0.93;  // so that all items fit into the frame
constexpr double kConsumablesY = 110;

}  // namespace

TabShop::TabShop() {
    Group& shelf = panel.add<Group>();
    shelf.y = kGoodsShelfY;
    shelf.scaleTo(kShelfScale);
    double cellX = -3 * kGoodsStep;
    for (const Goods& goods : kGoods) {
        shelf
            .add<ShopCell>(
                {.imageName = goods.imageName,
                 .description = goods.description,
                 .onRelease =
                     [&goods] { ZBNotification::announce(kShowShopPopupNotification, goods.credit); }})
            .x = cellX;
        cellX += kGoodsStep;
    }
    shelf.add<RemoveAdsCell>().x = cellX;
    addConsumables();
}

void TabShop::addConsumables() {
    Group& holder = panel.add<Group>();
    holder.y = kConsumablesY;
    holder.add<Image>({.image = GeneralStylesheet::hudImageSheet, .frame = "info_holder"});
    double iconX = -80;
    for (const Goods& goods : {kGoods[0], kGoods[1], kGoods[2]}) {
        Image& icon = holder.add<Image>({.image = ShopStyles::shopImageSheet, .frame = goods.imageName});
        icon.x = iconX;
        icon.scaleTo(0.5);
        consumables_.emplace_back(goods.credit,
                                  &holder.add<UpdatableText>({.style = ShopStyles::text::ConsumablesHolder,
                                                              .value = ZBCredits::getCredits(goods.credit),
                                                              .position = {iconX + 14, 0},
                                                              .anchor = {0, 0.5}}));
        iconX += 72;
    }
}

void TabShop::onStart() {
    for (const auto& [credit, text] : consumables_)
        listen(ZBNotification::listenFor(kCreditChanged, credit, [credit = credit, text = text](auto&) {
            text->setValue(ZBCredits::getCredits(credit), {.time = 100});
        }));
}
