// The order in which everything starts. Each service may use those above it.
#include "game/Startup.h"

#include "game/Configs/LibraryConfig.h"
#include "game/LocalNotifications.h"
#include "game/Managers/ContinentLevelsManager.h"
#include "game/Managers/EnergyManager.h"
#include "game/Managers/ExperienceManager.h"
#include "game/Managers/GameManager.h"
#include "game/Managers/LifeManager.h"
#include "game/Managers/ReviveManager.h"
#include "game/Screens/ScreenHome/ScreenHome.h"
#include "game/Tutorial/TutorialManager.h"
#include "platform/Application.h"
#include "platform/Sound.h"
#include "platform/Stage.h"
#include "zblibrary/ZBLibrary.h"
#include "zblibrary/life/ZBLoadingScreen.h"
#include "zblibrary/style/ZBBitmapText.h"

namespace {

constexpr int kReservedChannels = 10;  // for sounds that name their channel

Subscription suspend;
Subscription leave;

}  // namespace

void startServices() {
    ZBLibrary::start(libraryConfig());
    LifeManager::start();
    EnergyManager::start();
    ExperienceManager::start();
    ContinentLevelsManager::start();
    ReviveManager::start();
    GameManager::start();
    suspend = Application::on(Application::Event::kSuspend, reconfigureLocalNotifications);
    leave = Application::on(Application::Event::kExit, reconfigureLocalNotifications);
}

void stopServices() {
    leave.end();
    suspend.end();
    ReviveManager::stop();
    ContinentLevelsManager::stop();
    ExperienceManager::stop();
    EnergyManager::stop();
    LifeManager::stop();
    ZBLibrary::stop();
}

void startGame() {
    startServices();
    ZBBitmapText::start();
    Sound::reserveChannels(kReservedChannels);
    Stage::top().add<TutorialManager>().start();
    ZBLoadingScreen::gotoSceneWithLoading([] { return std::make_unique<ScreenHome>(); });
}
