#include "game/Screens/PlayingScreen.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Popups/PopupDialogue.h"
#include "game/Popups/PopupEnergyOffer.h"
#include "game/Popups/PopupShop.h"
#include "game/Screens/ContentFade.h"
#include "platform/Application.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {
constexpr double kTalkDelay = 400;  // ms
}

PlayingScreen::PlayingScreen() : content_(add<Group>()), contentStack_(add<ZBContentStack>()) {
    ZBAudio::loadSoundGroup(kGameSoundGroup);
}

void PlayingScreen::onEnter() {
    ZBSettings::write(kSettingFirstPlay, false);
    EnergyManager::startAutoUpdate();
    Touches::setMultitouch(true);
    listening_.push_back(ZBBackKeyListeners::insertBackKeyListener([this] { onBackKey(); }));
    on(kShowDialoguePopupNotification, [this](const std::vector<DialogueLine>& lines) {
        auto& popup = contentStack_.pushContentAndStart<PopupDialogue>();
        popup.startDialogue(
            {.lines = lines, .startDelay = kTalkDelay, .onFinish = [&popup] { popup.finish(); }});
    });
    on(kShowShopPopupNotification,
       [this](std::string_view credit) { contentStack_.pushContentAndStart<PopupShop>(credit); });
    on(kEnergyOfferNotification, [this] { contentStack_.pushContentAndStart<PopupEnergyOffer>(); });
    for (const auto event : {Application::Event::kSuspend, Application::Event::kExit})
        listening_.push_back(Application::on(event, [this] { save(); }));
    ZBAudio::stopSound(kBGMTitle);
}

void PlayingScreen::onExit() {
    Touches::setMultitouch(false);
    listening_.clear();
    close();
    EnergyManager::stopAutoUpdate();
    contentStack_.stop();
    ZBAudio::stopGroup(kGameSoundGroup);
}

void PlayingScreen::leaveFor(Scenes::Maker next) {
    ZBNotification::notify(kDeactivateMultitouchNotification);
    ContentFade::leave(contentStack_, content_, [next = std::move(next)] { Scenes::change(next); });
}
