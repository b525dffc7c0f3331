// The order in which everything starts. Each service may use those above it.
#include "game/Startup.h"

#include "game/Configs/LibraryConfig.h"
#include "game/Screens/ScreenHome/ScreenHome.h"
#include "platform/Sound.h"
#include "zblibrary/ZBLibrary.h"
#include "zblibrary/life/ZBLoadingScreen.h"
#include "zblibrary/style/ZBBitmapText.h"

namespace {
constexpr int kReservedChannels = 10;  // for sounds that name their channel
}

void startGame() {
    ZBLibrary::start(libraryConfig());
    ZBBitmapText::start();
    Sound::reserveChannels(kReservedChannels);
    ZBLoadingScreen::gotoSceneWithLoading([] { return std::make_unique<ScreenHome>(); });
}
