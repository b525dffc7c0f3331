#include "game/Popups/PopupEnergyOffer.h"

#include "game/Player/FreeEnergy.h"
#include "game/Popups/PopupVideoOffer.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/ScreenRequests.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/screens/PopupGeneric.h"

using namespace GeneralStylesheet;

PopupEnergyOffer::PopupEnergyOffer(ZBContentStack& stack)
    : OfferPopup(stack, {.question = "You don't have enough energy.\nGet more?",
                         .declinedEvent = "mainpopup - close"}) {
    // Refill the free offers: videos after a day, posts after a week. The results aren't needed here.
    kEnergyForVideo.updateTimesLeft();
    kEnergyForShare.updateTimesLeft();
    panel.add<ButtonWidget>(
        {.style = button::Green, .label = "Buy", .position = {0, kButtonY}, .onRelease = [this] { buy(); }});
}

void PopupEnergyOffer::showFreeOffersPopup() {
    if (kEnergyForVideo.updateTimesLeft() <= 0 || !ZBAds::hasIncentivizedOfferAvailable()) return;
    report("mainpopup - free activated");
    finish([&stack = contentStack] { stack.pushContentAndStart<PopupVideoOffer>(); });
}

void PopupEnergyOffer::showNoFreeOffersPopup() {
    report("mainpopup - free deactivated");
    contentStack.pushContentAndStart<PopupGeneric>(
        {.style = popup::Square, .buttons = {"Ok"}, .size = {150, 150}, .addContent = [](Group& message) {
             message.add<StyledText>({.style = text::PopupDescription,
                                      .label = "No offers available right now. Please check back later!",
                                      .position = {0, -20},
                                      .width = 130,
                                      .align = Text::Align::kCenter});
         }});
}

void PopupEnergyOffer::buy() {
    report("mainpopup - buy");
    if (ZBProducts::getProduct("kProductEnergyPack1")->canBuyProductWithCredits())
        return finish([] { ZBNotification::announce(kShowShopPopupNotification, kCreditEnergy); });
    ZBShop::buy(ZBProducts::getProduct("kProductiAPEnergyPack"), ZBShop::Payment::kStore);
    finish();
}
