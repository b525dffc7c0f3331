// What the two screens of the journey, the continent and the dig site, have in common: the popups that
// anything may ask for, the back key, and the care for what the player has reached.
#pragma once

#include <utility>
#include <vector>

#include "platform/Scene.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/life/ZBContentStack.h"

class PlayingScreen : public Scene {
public:
    void onEnter() override;
    void onExit() override;

    ZBContentStack& contentStack() const { return contentStack_; }

protected:
    PlayingScreen();

    virtual void onBackKey() = 0;
    virtual void save() = 0;   // the program may not come back from its rest
    virtual void close() = 0;  // the screen goes; saves too

    // While the screen is entered.
    template <class... Payload, class Listener>
    void on(const Notification<Payload...>& notification, Listener&& listener) {
        listening_.push_back(ZBNotification::listen(notification, std::forward<Listener>(listener)));
    }

    void leaveFor(Scenes::Maker next);

    Group& content_;
    ZBContentStack& contentStack_;

private:
    std::vector<Subscription> listening_;
};
