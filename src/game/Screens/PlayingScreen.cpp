#include "game/Screens/PlayingScreen.h"

#include "game/Configs/SettingKeys.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Popups/PopupDialogue.h"
#include "game/Popups/PopupEnergyOffer.h"
#include "game/Widgets/Requests.h"
#include "game/World/GameManager.h"
#include "platform/Application.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/stores/ZBSettings.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace {
constexpr double kTalkDelay = 400, kMusicFade = 300;  // ms
}

PlayingScreen::PlayingScreen() { ZBAudio::loadSoundGroup(kGameSoundGroup); }

void PlayingScreen::onEnter() {
    ZBSettings::write(kSettingFirstPlay, false);
    severalFingers_ = Touches::requestMultitouch();
    listen(kShowDialoguePopupNotification, [this](const std::vector<DialogueLine>& lines) {
        auto& popup = popups.pushContentAndStart<PopupDialogue>();
        popup.startDialogue(
            {.lines = lines, .startDelay = kTalkDelay, .onFinish = [this, &popup] { popup.finish(); }});
    });
    listen(kEnergyOfferNotification, [this] { popups.pushContentAndStart<PopupEnergyOffer>(); });
    listen(kNotificationShowInterstitialBanner,
           [](std::string_view screen) { ZBAds::showInterstitialIfNoCredits(screen); });
    listen(kGameDataResetedNotification, [this] { wasReset_ = true; });
    for (const auto event : {Application::Event::kSuspend, Application::Event::kExit})
        listen(Application::on(event, [this] { keep(); }));
    ZBAudio::stopSound(kBGMTitle);
    GameScreen::onEnter();
}

void PlayingScreen::onExit() {
    severalFingers_.end();
    ZBAds::ignorePendingInterstitial();
    keep();
    GameScreen::onExit();
    ZBAudio::stopGroup(kGameSoundGroup);
    ZBNotification::announce(kSceneExitNotification, path(), this);
}

void PlayingScreen::onLeaving() {
    ZBNotification::announce(kDeactivateMultitouchNotification);
    keep();
}

void PlayingScreen::changeMusic(const SoundGroup& from, const SoundInfo& to) {
    for (const SoundInfo* music : from) ZBAudio::stopWithFadeOut(*music, kMusicFade);
    ZBAudio::playMusic(to);
}

void PlayingScreen::keep() {
    if (wasReset_) return;
    const SavedTogether all;
    saveVisit();
}
