#include "game/Popups/PopupEnergyOffer.h"

#include <fmt/format.h>

#include "game/Configs/Credits.h"
#include "game/Player/ExperienceManager.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/Requests.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/core/TimeLabel.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/progress/ZBTrialsManager.h"
#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

constexpr Size kBox{220, 150};

// Free energy for a video, three times a day.
void refillVideoAllowance() {
    ZBTrialsManager({.key = "kVideoOfferManagerTrials",
                     .trialsCredit = std::string(kVideoOfferManagerCredit),
                     .trialsForUpdate = 3,
                     .maxTrials = 3,
                     .updateTime = daysToSeconds(1)})
        .check();
}

void report(std::string_view action) {
    ZBAnalytics::sendEventHit("EnergyOffer", action,
                              fmt::format("{:.0f}", ZBCredits::getCredits(kVideoOfferManagerCredit)),
                              ExperienceManager::getCurrentLevel());
}

}  // namespace

PopupEnergyOffer::PopupEnergyOffer(ZBContentStack& stack)
    : BoxPopup(stack, {.look = GeneralStylesheet::popup::Square, .size = kBox}) {
    refillVideoAllowance();
    addText(GeneralStylesheet::text::PopupDescription, "You don't have enough energy.\nGet more?", -25, 200);
    box.add<ButtonWidget>({.style = GeneralStylesheet::button::Green,
                           .label = "Buy",
                           .position = {0, kBox.height / 2 - 30},
                           .onRelease = [this] { buy(); }});
    addCloseButton();
}

void PopupEnergyOffer::dismiss() {
    ZBNotification::notify(kNotificationShowInterstitialBanner, "GameScreen");
    report("mainpopup - close");
    BoxPopup::dismiss();
}

void PopupEnergyOffer::buy() {
    report("mainpopup - buy");
    if (ZBProducts::getProduct("kProductEnergyPack1")->canBuyProductWithCredits())
        return finish([] { ZBNotification::notify(kShowShopPopupNotification, kCreditEnergy); });
    ZBShop::buy(ZBProducts::getProduct("kProductiAPEnergyPack"), ZBShop::Payment::kStore);
    finish();
}
