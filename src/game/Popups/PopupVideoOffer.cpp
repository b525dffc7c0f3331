#include "game/Popups/PopupVideoOffer.h"

#include <fmt/format.h>

#include "game/Player/FreeEnergy.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/economy/ZBShop.h"

namespace {
constexpr double kCheckTime = 1000;  // ms between two checks whether a video is available
}

PopupVideoOffer::PopupVideoOffer(ZBContentStack& stack)
    : OfferPopup(stack, {.question = fmt::format("Would you like to watch a short video for {} more energy?",
                                                 kEnergyForVideo.amount()),
                         .declinedEvent = "videopopup - close"}),
      watchButton_(panel.add<StateButton<bool>>(
          {.states = {{true, {.style = GeneralStylesheet::button::Blue, .onRelease = [this] { watch(); }}},
                      {false, {.style = GeneralStylesheet::button::WatchDisable}}},
           .position = {0, kButtonY}})),
      timesLeft_(addText(GeneralStylesheet::text::EnergyOfferCredits, "", watchButton_.y - 30)) {
    update();
}

void PopupVideoOffer::update() {
    const int times = kEnergyForVideo.updateTimesLeft();
    const bool isReady = ZBAds::hasIncentivizedOfferAvailable();
    timesLeft_.setText(fmt::format("{}/{} today", times, kEnergyForVideo.maxTimes));
    watchButton_.setState(isReady && times > 0);
    watchButton_.currentStateButton().setLabel(isReady ? "Watch" : "Loading...");
    if (!isReady) timers.start("update", {.duration = kCheckTime, .onTick = [this] { update(); }});
}

void PopupVideoOffer::watch() {
    ZBAudio::playSound(kSFXButtonGeneric);
    ZBAds::showIncentivizedOffer([popup = WeakRef<PopupVideoOffer>(*this)](bool isWatched) {
        if (!isWatched) return;
        if (popup) popup->report("videopopup - watched video");
        ZBShop::buy(&kEnergyForVideo.reward(), ZBShop::Payment::kCredits);
        if (popup) popup->finish();
    });
    update();
    report("videopopup - opened video");
}
