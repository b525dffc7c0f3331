#include "game/Screens/ScreenWorkshop/ListCellUpgradable.h"

#include <fmt/format.h>

#include "game/Configs/Credits.h"
#include "game/Configs/Fanfares.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/LifeManager.h"
#include "game/Screens/ScreenWorkshop/UpgradesStyles.h"
#include "game/Widgets/ScreenRequests.h"

namespace {

constexpr double kTextX = -98;
constexpr double kRightX = 151;
constexpr double kUpperRowY = -17;
constexpr double kLowerRowY = 11;

DiscreteIndicator::Params bulletsFor(int levels) {
    return {.levels = std::vector<DiscreteIndicator::Level>(
                static_cast<size_t>(levels),
                {.emptyImage = {.image = UpgradesStyles::imageSheet, .frame = "upgradebullet_off"},
                 .fullImage = {.image = UpgradesStyles::imageSheet, .frame = "upgradebullet_on"}}),
            .width = 100,
            .position = {kRightX - 111, kUpperRowY}};
}

}  // namespace

ListCellUpgradable::ListCellUpgradable(std::string_view upgradable)
    : upgradable_(diamondUpgradable(upgradable)) {
    const UpgradeLevelInfo info = *upgradable_.getLevelInfo();
    add<Image>({.image = UpgradesStyles::imageSheet, .frame = "slot_upgrade"});
    add<Image>({.image = UpgradesStyles::imageSheet, .frame = info.imageName}).x = -128;
    add<StyledText>({.style = UpgradesStyles::ListCellTitle,
                     .label = info.title,
                     .position = {kTextX, kUpperRowY},
                     .anchor = {0, 0.5}});
    description_ = &add<StyledText>(
        {.style = UpgradesStyles::ListCellDesc, .position = {kTextX, kLowerRowY}, .anchor = {0, 0.5}});
    bullets_ = &add<DiscreteIndicator>(bulletsFor(upgradable_.getMaxLevel()));
    offer_ = &add<Group>();
    offer_->add<StyledText>({.style = UpgradesStyles::Upgrade,
                             .label = "UPGRADE",
                             .position = {kRightX - 62, kLowerRowY},
                             .anchor = {1, 0.5}});
    buyButton_ = &offer_->add<ButtonWidget>({.style = UpgradesStyles::Buy,
                                             .name = "buy " + std::string(upgradable),
                                             .position = {kRightX, kLowerRowY},
                                             .onRelease = [this] { buy(); }});
    buyButton_->anchor = {1, 0.5};
    update();
    upgradeSubscription_ =
        ZBNotification::listen(kZBUpgradableDidUpgradeNotification, [this](auto&) { update(); });
}

void ListCellUpgradable::update() {
    description_->setText(upgradable_.getLevelInfo()->description);
    bullets_->setLevel(upgradable_.getLevel());
    const auto price = upgradable_.getNextLevelPrice(kCreditDiamonds);
    offer_->visible = price.has_value();
    if (price) buyButton_->setLabel(fmt::format("{:.0f}", price->at(0).quantity));
}

void ListCellUpgradable::buy() {
    if (!upgradable_.canUpgradeWithCurrency(kCreditDiamonds))
        return ZBNotification::announce(kShowShopPopupNotification, kCreditDiamonds);
    ZBAudio::playSound(kSFXButtonGeneric);
    playFanfare(kBGMUpgrade);
    upgradable_.upgrade(kCreditDiamonds);
    EnergyManager::checkEnergy();
    LifeManager::dispatchUpdatedEvent();
}
