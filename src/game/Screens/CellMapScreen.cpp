#include "game/Screens/CellMapScreen.h"

#include "game/Configs/SettingKeys.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Popups/PopupDialogue.h"
#include "game/Popups/PopupEnergyOffer.h"
#include "game/Widgets/ScreenRequests.h"
#include "game/World/GameManager.h"
#include "platform/Application.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {
constexpr double kDialogueDelay = 400, kMusicFadeTime = 300;  // ms; kDialogueDelay: before the first line
}

CellMapScreen::CellMapScreen() { ZBAudio::loadSoundGroup(kGameSoundGroup); }

void CellMapScreen::onEnter() {
    ZBSettings::write(kSettingFirstPlay, false);
    multitouch_ = Touches::requestMultitouch();
    listen(kShowDialoguePopupNotification, [this](const std::vector<DialogueLine>& lines) {
        auto& popup = popups.pushContentAndStart<PopupDialogue>();
        popup.startDialogue(
            {.lines = lines, .startDelay = kDialogueDelay, .onFinish = [this, &popup] { popup.finish(); }});
    });
    listen(kEnergyOfferNotification, [this] { popups.pushContentAndStart<PopupEnergyOffer>(); });
    listen(kNotificationShowInterstitialBanner,
           [](std::string_view screen) { ZBAds::showInterstitialIfNoCredits(screen); });
    listen(kGameDataResetedNotification, [this] { wasReset_ = true; });
    for (const auto event : {Application::Event::kSuspend, Application::Event::kExit})
        listen(Application::on(event, [this] { saveUnlessReset(); }));
    ZBAudio::stopSound(kBGMTitle);
    InGameScreen::onEnter();
}

void CellMapScreen::onExit() {
    multitouch_.cancel();
    ZBAds::ignorePendingInterstitial();
    saveUnlessReset();
    InGameScreen::onExit();
    ZBAudio::stopGroup(kGameSoundGroup);
    ZBNotification::announce(kSceneExitNotification, path(), this);
}

void CellMapScreen::onLeaving() {
    ZBNotification::announce(kDeactivateMultitouchNotification);
    saveUnlessReset();
}

void CellMapScreen::changeMusic(const SoundGroup& from, const SoundInfo& to) {
    for (const SoundInfo* music : from) ZBAudio::stopWithFadeOut(*music, kMusicFadeTime);
    ZBAudio::playMusic(to);
}

void CellMapScreen::saveUnlessReset() {
    if (wasReset_) return;
    const AtomicSave atomicSave;
    saveVisit();
}
