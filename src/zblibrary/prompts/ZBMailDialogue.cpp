#include "zblibrary/prompts/ZBMailDialogue.h"

#include "platform/Clock.h"
#include "zblibrary/prompts/ZBInteractionManager.h"

bool ZBMailDialogue::show() const {
    const bool isPossible = ZBMail::canMail();
    if (isPossible)
        ThreeWayQuestion{
            .title = title,
            .message = message,
            .yes = mailButton,
            .notNow = mailLaterButton,
            .no = mailCancelButton,
            .analyticsAction = "Mail " + mail.subject,
            .onAccept =
                [mail = mail, unavailable = unavailable] {
                    const bool isOpen = ZBMail::compose(mail);
                    if (!isOpen) unavailable.show();
                    return isOpen;
                },
            .acceptedEvent = "acceptedMail",
            .refusedEvent = "refusedMail",
            .payload = {{"title", title},
                        {"message", message},
                        {"mailButton", mailButton},
                        {"mailLaterButton", mailLaterButton},
                        {"mailCancelButton", mailCancelButton},
                        {"mail", {{"to", mail.to}, {"subject", mail.subject}, {"body", mail.body}}}}}
            .ask();
    else
        unavailable.show();
    ZBInteractionManager::notify("displayedMailDialogue", Clock::wallTime());
    return isPossible;
}
