#include "game/Popups/PopupEnergyOffer.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "game/Player/FreeEnergy.h"
#include "game/Popups/PopupFacebookShareOffer.h"
#include "game/Popups/PopupShop.h"
#include "game/Popups/PopupVideoOffer.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/Requests.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/life/PopupGeneric.h"
#include "zblibrary/social/ZBFB.h"

using namespace GeneralStylesheet;

namespace {

constexpr double kColumn = 88;

template <class Popup>
void open(ZBContentStack& stack) {
    stack.pushContentAndStart<Popup>();
}

struct FreeOffer {
    FreeEnergy energy;
    const char* label;
    const char* picture;
    bool (*isHere)();
    void (*open)(ZBContentStack&);
};

// What this device can offer at the moment.
std::vector<FreeOffer> freeOffers() {
    std::vector<FreeOffer> offers{
        {kEnergyForVideo, "Watch", "offer_video", ZBAds::hasIncentivizedOfferAvailable,
         open<PopupVideoOffer>},
        {kEnergyForShare, "Share", "offer_share", ZBFB::isAvailable, open<PopupFacebookShareOffer>}};
    std::erase_if(offers, [](const FreeOffer& offer) { return !offer.isHere(); });
    return offers;
}

Size sizeFor(size_t offers) { return {offers > 1 ? 290.0 : 220.0, 190}; }

}  // namespace

PopupEnergyOffer::PopupEnergyOffer(ZBContentStack& stack)
    : OfferPopup(stack, {.question = "You don't have enough energy.\nGet more?",
                         .declined = "mainpopup - close",
                         .size = sizeFor(freeOffers().size())}) {
    const std::vector<FreeOffer> offers = freeOffers();
    const auto addPicture = [this](const char* frame, double column, const std::string& label) {
        box.add<Image>({.image = shopImageSheet, .frame = frame}).moveTo({column, 0});
        addText(text::PopupDescription, label, 30).x = column;
    };
    double column = -kColumn * static_cast<double>(offers.size()) / 2;
    for (const FreeOffer& offer : offers) {
        addPicture(offer.picture, column, fmt::format("+{}", offer.energy.amount()));
        const bool isOpen = offer.energy.timesLeft() > 0;
        box.add<ButtonWidget>({.style = isOpen ? button::Blue : button::WatchDisable,
                               .label = offer.label,
                               .position = {column, rowOfButtons()},
                               .onRelease = [this, offer] {
                                   ZBAudio::playSound(kSFXButtonGeneric);
                                   if (offer.energy.timesLeft() > 0 && offer.isHere())
                                       showFreeOffersPopup(offer.open);
                                   else
                                       showNoFreeOffersPopup();
                               }});
        column += kColumn;
    }
    auto& goods = box.add<Image>({.image = shopImageSheet, .frame = "icon_energypack4"});
    goods.moveTo({column, 9});
    goods.scaleTo(1.3);
    box.add<ButtonWidget>(
        {.style = button::Green, .label = "Buy", .position = {column, rowOfButtons()}, .onRelease = [this] {
             buy();
         }});
}

void PopupEnergyOffer::showFreeOffersPopup(void (*open)(ZBContentStack&)) {
    report("mainpopup - free activated");
    finish([open, &stack = contentStack] { open(stack); });
}

void PopupEnergyOffer::showNoFreeOffersPopup() {
    report("mainpopup - free deactivated");
    contentStack.pushContentAndStart<PopupGeneric>(
        {.look = popup::Square, .buttons = {"Ok"}, .size = {150, 150}, .furnish = [](Group& message) {
             message.add<StyledText>({.style = text::PopupDescription,
                                      .label = "No offers available right now. Please check back later!",
                                      .position = {0, -20},
                                      .width = 130,
                                      .align = Text::Align::kCenter});
         }});
}

void PopupEnergyOffer::buy() {
    report("mainpopup - buy");
    if (PopupShop::canSell(kCreditEnergy))
        return finish([] { ZBNotification::announce(kShowShopPopupNotification, kCreditEnergy); });
    ZBShop::buy(ZBProducts::getProduct("kProductiAPEnergyPack"), ZBShop::Payment::kStore);
    finish();
}
