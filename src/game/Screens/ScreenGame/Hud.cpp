#include "game/Screens/ScreenGame/Hud.h"

#include "game/Configs/SettingKeys.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ScreenGame/Game.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/ScreenRequests.h"
#include "game/World/ContinentLevelsManager.h"
#include "platform/Screen.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

using namespace GeneralStylesheet;

constexpr double kPopTime = 300;  // ms to enlarge the counter of dig sites, and again to shrink it

}  // namespace

Hud::Hud(const Pickups& pickups) : PlayerHud(pickups) {
    addLevelInfo();
    addMeters();
    addButtons();
    siteFoundSubscription_ = ZBNotification::listen(kGameNotification, [this] {
        const auto& continent = ContinentLevelsManager::getLevel();
        digSites_->show(continent.savedInfos.digSitesRevealed, continent.level->totalDigSites);
        pop(*digSites_, kPopTime);
    });
}

void Hud::addLevelInfo() {
    const auto& [index, level, locked, found] = ContinentLevelsManager::getLevel();
    levelInfo_ = &addPlate(std::string(level->label));
    const auto addCount = [this](const char* icon, double positionX) {
        auto& count = levelInfo_->add<FoundCount>({.icon = icon,
                                                   .style = text::LevelItemInfo,
                                                   .countPosition = {9, 0},
                                                   .gap = 7,
                                                   .tickScale = 0.75});
        count.x = positionX;
        return &count;
    };
    digSites_ = addCount("icon_sites", -52);
    digSites_->show(found.digSitesRevealed, level->totalDigSites);
    addCount("icon_blueprint", 10)->show(found.bluePrintsRevealed, level->totalBluePrints);
    addCount("icon_relics", 66)->show(found.relicsRevealed, level->totalRelics);
}

void Hud::addButtons() {
    const auto addButton = [this](const char* id, const ButtonStyle& style, Point position,
                                  const Notification<>& request) {
        auto& button =
            add<ButtonWidget>({.style = style, .name = id, .position = position, .onRelease = [&request] {
                                   ZBAudio::playSound(kSFXButtonOut);
                                   ZBNotification::announce(request);
                               }});
        hideDuringDialogue(button);
        return &button;
    };
    worldButton_ =
        addButton("btWorld", button::WorldButton, Screen::fromBottomRight(28, 76), kGoToWorldNotification);
    // Show the alert icon if a new continent is reachable and the player hasn't visited it yet.
    addAlertIcon(*worldButton_).setShown(ZBSettings::find(kSettingNewLevelUnlocked) != nullptr);
    addWorkshopButton();
    settingsButton_ = addButton("btSettings", button::SettingsButton, Screen::fromBottomLeft(28, 28),
                                kGoToSettingsNotification);
}
