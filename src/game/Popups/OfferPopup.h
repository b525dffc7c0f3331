// Base class of popups that offer energy. It has a question and a close button, and subclasses add a button
// to accept. Sends the player's choice to analytics.
#pragma once

#include <string>
#include <string_view>

#include "zblibrary/screens/Popup.h"

class OfferPopup : public BoxPopup {
protected:
    struct Offer {
        std::string question;
        const char* declinedEvent;      // analytics event when the player closes the popup without accepting
        bool reportsVideosLeft = true;  // adds the number of remaining free videos to the popup's events
    };
    OfferPopup(ZBContentStack& stack, Offer offer);

    static constexpr Size kBoxSize{220, 150};
    // y of the accept button, relative to the center of the box.
    static constexpr double kButtonY = kBoxSize.height / 2 - 30;
    void report(std::string_view action) const;

private:
    void dismiss() override;

    const Offer offer_;
};
