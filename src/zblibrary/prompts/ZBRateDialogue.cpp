#include "zblibrary/prompts/ZBRateDialogue.h"

#include "platform/Clock.h"
#include "zblibrary/prompts/ZBInteractionManager.h"
#include "zblibrary/prompts/ZBRate.h"

bool ZBRateDialogue::show() const {
    const bool isPossible = ZBRate::canRate(rateAlert);
    if (isPossible)
        ThreeWayQuestion{.title = rateAlert.title,
                         .message = rateAlert.message,
                         .yes = rateAlert.rateButton,
                         .notNow = rateAlert.rateLaterButton,
                         .no = rateAlert.rateCancelButton,
                         .analyticsAction = "Rating",
                         .onAccept =
                             [alert = *this] {
                                 const bool isOpen = ZBRate::rate(alert.rateAlert);
                                 if (!isOpen) alert.unavailable.show();
                                 return isOpen;
                             },
                         .acceptedEvent = "acceptedRating",
                         .refusedEvent = "refusedRating"}
            .ask();
    else
        unavailable.show();
    ZBInteractionManager::notify("displayedRateDialogue", Clock::wallTime());
    return isPossible;
}
