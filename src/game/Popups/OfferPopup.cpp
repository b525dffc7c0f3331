#include "game/Popups/OfferPopup.h"

#include <utility>

#include "game/Player/ExperienceManager.h"
#include "game/Player/FreeEnergy.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/ScreenRequests.h"
#include "zblibrary/analytics/ZBAnalytics.h"

OfferPopup::OfferPopup(ZBContentStack& stack, Offer offer)
    : BoxPopup(stack, {.style = GeneralStylesheet::popup::Square, .size = kBoxSize}),
      offer_(std::move(offer)) {
    constexpr double kTextFromTop = 50;
    addText(GeneralStylesheet::text::PopupDescription, offer_.question, kTextFromTop - kBoxSize.height / 2,
            200);
    addCloseButton();
}

void OfferPopup::report(std::string_view action) const {
    ZBAnalytics::sendEventHit(
        "EnergyOffer", action,
        offer_.reportsVideosLeft ? std::to_string(kEnergyForVideo.updateTimesLeft()) : "",
        ExperienceManager::getCurrentLevel());
}

void OfferPopup::dismiss() {
    ZBNotification::announce(kNotificationShowInterstitialBanner, "GameScreen");
    report(offer_.declinedEvent);
    BoxPopup::dismiss();
}
