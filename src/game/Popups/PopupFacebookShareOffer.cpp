#include "game/Popups/PopupFacebookShareOffer.h"

#include <fmt/format.h>

#include "game/Player/FreeEnergy.h"
#include "game/Popups/UtilsProducts.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "platform/Dialog.h"
#include "zblibrary/economy/ZBProducts.h"

namespace {

// The player may post twice before the first response arrives. Only the first post grants energy.
void grantEnergy() {
    if (kEnergyForShare.updateTimesLeft() > 0) ZBProducts::buyProduct(kEnergyForShare.reward());
}

}  // namespace

PopupFacebookShareOffer::PopupFacebookShareOffer(ZBContentStack& stack)
    : OfferPopup(stack, {.question = fmt::format("Share about this game on Facebook and get {} free energy!",
                                                 kEnergyForShare.amount()),
                         .declinedEvent = "facebookpopup- close",
                         .reportsVideosLeft = false}) {
    panel.add<ButtonWidget>({.style = GeneralStylesheet::button::Blue,
                             .label = "Share",
                             .position = {0, kButtonY},
                             .onRelease = [this] { share(); }});
}

void PopupFacebookShareOffer::share() {
    ZBAudio::playSound(kSFXButtonGeneric);
    ZBFB::postToWall({.requestParams = UtilsProducts::shareInfo(),
                      .callback = [popup = WeakRef<PopupFacebookShareOffer>(*this)](const FBResult& answer) {
                          if (!answer.isDone())
                              return Dialog::show({.title = "Error",
                                                   .message = "Sorry, we could not post your message...",
                                                   .buttons = {"OK"}});
                          Dialog::show({.title = "Success", .message = "Message posted!", .buttons = {"OK"}});
                          grantEnergy();
                          if (popup) popup->finish();
                      }});
    report("ffacebookpopup - share");
}
