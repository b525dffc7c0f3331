#include "zblibrary/prompts/ThreeWayQuestion.h"

#include <vector>

#include "platform/Dialog.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/prompts/ZBInteractionManager.h"

void ThreeWayQuestion::ask() const {
    std::vector<std::string> buttons{notNow, yes};
    if (!no.empty()) buttons.insert(buttons.begin(), no);
    const int notNowButton = no.empty() ? 1 : 2;
    Dialog::show({.title = title,
                  .message = message,
                  .buttons = std::move(buttons),
                  .secondaryButton = 1,
                  .onClose = [question = *this, notNowButton](int button) {
                      const bool isAccepted = button > notNowButton;
                      const bool isRefused = button > 0 && button < notNowButton;
                      if (isAccepted && question.onAccept())
                          ZBInteractionManager::notify(question.acceptedEvent, question.payload);
                      else if (isRefused)
                          ZBInteractionManager::notify(question.refusedEvent, question.payload);
                      ZBAnalytics::sendEventHit("ZB-General", question.analyticsAction,
                                                isAccepted  ? "Ok"
                                                : isRefused ? "Never"
                                                            : "Later");
                  }});
}

void UnavailableAlert::show() const {
    if (!title.empty() || !message.empty())
        Dialog::show({.title = title, .message = message, .buttons = {button}});
}
