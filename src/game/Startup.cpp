// Starts all services. The order matters: a service may use those that start before it.
#include "game/Startup.h"

#include "game/Configs/LibraryConfig.h"
#include "game/Configs/UpdateTables.h"
#include "game/LocalNotifications.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/FreeEnergy.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Player/Rewards.h"
#include "game/Screens/ScreenHome/ScreenHome.h"
#include "game/Tutorial/TutorialManager.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/World/ContinentLevelsManager.h"
#include "platform/Application.h"
#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Sound.h"
#include "platform/Stage.h"
#include "platform/Timer.h"
#include "zblibrary/ZBLibrary.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBLocalNotifications.h"
#include "zblibrary/effects/Particles.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"
#include "zblibrary/screens/ZBLoadingScreen.h"

namespace {

constexpr int kReservedChannels = 10;  // only used by sounds that set `Sound::Params::channel`

RunningServices services;
std::vector<Subscription> subscriptions;
Timer forgingTimer;

void updateCraftClocks() { ZBRealWorldClocks::updateStoredClocks(); }

}  // namespace

void startServices() {
    Particles::enableDebug(false);  // otherwise, debug builds would log every particle effect
    services.start([] { ZBLibrary::start(libraryConfig()); }, ZBLibrary::stop);
    Errors::protect("updating the database", UpdateTables::updateFromDefaults);
    services.start(LifeManager::start, LifeManager::stop);
    services.start(EnergyManager::start, EnergyManager::stop);
    services.start(FreeEnergy::start, FreeEnergy::stop);
    services.start(ExperienceManager::start, ExperienceManager::stop);
    services.start(ContinentLevelsManager::start, ContinentLevelsManager::stop);
    services.start(ReviveManager::start, ReviveManager::stop);
    Rewards::payPendingDrops();
    ZBLocalNotifications::start();
    for (const auto event : {Application::Event::kStart, Application::Event::kResume}) {
        subscriptions.push_back(Application::on(event, ZBLocalNotifications::clearBadge));
        subscriptions.push_back(Application::on(event, updateCraftClocks));
    }
    // `updateCraftClocks` corrects the forging times if the player has set the device clock back. On a
    // desktop, the player can do this without leaving the game, so a timer also calls the function.
    forgingTimer = Timer({.duration = 10'000, .count = kEndlessCount, .onTick = updateCraftClocks});
    for (const auto event : {Application::Event::kSuspend, Application::Event::kExit})
        subscriptions.push_back(Application::on(event, reconfigureLocalNotifications));
}

void stopServices() {
    forgingTimer.cancel();
    subscriptions.clear();
    services.stopAll();
}

void startGame() {
    startServices();
    Dialog::setStyle({.button = {colorFromBytes(205, 244, 134), colorFromBytes(94, 182, 78)},
                      .secondaryButton = {colorFromBytes(255, 166, 140), colorFromBytes(222, 74, 70)},
                      .font = GeneralStylesheet::kFont,
                      .onOpen = [] { ZBAudio::playSound(kSFXPopupPop); },
                      .onAnswer = [] { ZBAudio::playSound(kSFXButtonGeneric); }});
    Sound::reserveChannels(kReservedChannels);
    Stage::top().add<TutorialManager>().start();
    const auto title = [] { return std::make_unique<ScreenHome>(); };
    Scenes::setFallback(title);
    ZBLoadingScreen::gotoSceneWithLoading(title);
}
