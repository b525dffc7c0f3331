#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Forge/BlueprintCompletedManager.h"
#include "game/Popups/PopupBalloonUnlock.h"
#include "game/Popups/PopupEquip.h"
#include "game/Popups/PopupRelic.h"
#include "game/Screens/ScreenWorkshop/TabEquip.h"
#include "game/Screens/ScreenWorkshop/TabForge.h"
#include "game/Screens/ScreenWorkshop/TabRelics.h"
#include "game/Screens/ScreenWorkshop/TabShop.h"
#include "game/Screens/ScreenWorkshop/TabUpgrades.h"
#include "game/Screens/ScreenWorkshop/WorkshopStyles.h"
#include "game/Widgets/AlertIcon.h"
#include "game/Widgets/MeterRow.h"
#include "platform/Screen.h"

namespace {

constexpr Point kTabView{-230, -125};  // relative to the middle of the screen, like kBackButton
constexpr Point kTabButtons{15, 0};
constexpr Point kTabContent{0, 25};
constexpr Point kBackButton{225, -100};

TabView::Tab tabNamed(const char* label) {
    return {.label = label,
            .defaultStyle = WorkshopStyles::TabButton,
            .selectedStyle = WorkshopStyles::SelectedTabButton,
            .sound = &kSFXButtonGeneric,
            .name = std::string("tab") + label};
}

}  // namespace

ScreenWorkshop::ScreenWorkshop(Params params) : backToScreen(std::move(params.backToScreen)) {
    name = "ScreenWorkshop";
    const Point center = Screen::geometry().visible.center();
    content.insert(newBackground({WorkshopStyles::Background}));
    meters_ = &content.add<MeterRow>({.top = 18, .experienceX = 50, .lifeX = 140, .energyX = 255});

    clocks_.start();
    Forge::repairClocks(clocks_);
    const auto asGameObject = [](Node& tab) -> ZBGameObject& { return dynamic_cast<ZBGameObject&>(tab); };
    tabView_ = &content.add<TabView>(
        {.buttons = {tabNamed("Equip"), tabNamed("Forge"), tabNamed("Relics"), tabNamed("Upgrades"),
                     tabNamed("Shop")},
         .buttonOffset = {5, 0},
         .buttonView = {.position = kTabButtons},
         .contentView = {.position = kTabContent},
         // No tab yet: the lists in the tabs need their final position, so call `moveTo` first.
         .initialContentIndex = -1,
         .contentCallback = [this](int index) { return newTab(static_cast<WorkshopTab>(index)); },
         .onInsert = [asGameObject](Node& tab) { asGameObject(tab).start(); },
         .onRemove = [asGameObject](Node& tab) { asGameObject(tab).stop(); }});
    tabView_->moveTo(center + kTabView);
    tabView_->setContentIndex(static_cast<int>(params.initialTab));

    forgeAlert_ = &content.add<AlertIcon>({.position = {center.x - 55, center.y - 115}});
    relicAlert_ = &content.add<AlertIcon>({.position = {center.x + 30, center.y - 115}});
    updateAlertIcons();
    backButton_ = &content.add<ButtonWidget>({.style = GeneralStylesheet::button::PopupClose,
                                              .name = "btBack",
                                              .position = center + kBackButton,
                                              .onRelease = [this] { goBack(); }});
    ZBNotification::announce(kWorkshopCreatedNotification, this);
    fadeIn();
}

std::unique_ptr<Node> ScreenWorkshop::newTab(WorkshopTab tab) {
    switch (tab) {
        case WorkshopTab::kEquip: return std::make_unique<TabEquip>();
        case WorkshopTab::kForge: return std::make_unique<TabForge>(clocks_);
        case WorkshopTab::kRelics: return std::make_unique<TabRelics>();
        case WorkshopTab::kUpgrades: return std::make_unique<TabUpgrades>();
        case WorkshopTab::kShop: return std::make_unique<TabShop>();
    }
    return nullptr;
}

void ScreenWorkshop::onStart() {
    listen(kShowPopupNotification, [this](auto& item) { showPopup(item); });
    listen(kUpdateAlertIcons, [this] { updateAlertIcons(); });
    listen(kCraftClocks, [this](auto& clock, auto& product) {
        if (clock.elapsedFraction() == 1 && finishedCrafts_.insert(product).second) updateAlertIcons();
    });
    ZBNotification::announce(kSceneEnterNotification, path(), this);
}

void ScreenWorkshop::onStop() {
    dynamic_cast<ZBGameObject&>(*tabView_->getContent()).stop();
    clocks_.stop();
}

void ScreenWorkshop::updateAlertIcons() {
    forgeAlert_->setShown(BlueprintCompletedManager::haveCompletedCrafts());
    relicAlert_->setShown(DBInfoManager::haveRelicsToClaim());
}

void ScreenWorkshop::showPopup(const PopupItem& item) {
    if (const auto* equip = std::get_if<Equip>(&item)) popups.pushContentAndStart<PopupEquip>(*equip);
    if (const auto* relic = std::get_if<Relic>(&item)) popups.pushContentAndStart<PopupRelic>(*relic);
    if (const auto* balloon = std::get_if<BalloonLevelInfo>(&item))
        popups.pushContentAndStart<PopupBalloonUnlock>(*balloon);
}

void ScreenWorkshop::goBack() {
    ZBAudio::playSound(kSFXButtonOut);
    fadeOutTo(backToScreen);
}
