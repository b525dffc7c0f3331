// What the offers of energy have in common: a question, a button that takes it and one that declines it, and
// the maker hears what the player does.
#pragma once

#include <string>
#include <string_view>

#include "zblibrary/screens/Popup.h"

class OfferPopup : public BoxPopup {
protected:
    struct Offer {
        std::string question;
        const char* declinedEvent;      // what the maker hears then
        bool reportsVideosLeft = true;  // with everything that he hears
    };
    OfferPopup(ZBContentStack& stack, Offer offer);

    static constexpr Size kBox{220, 150};
    static constexpr double kButtonY = kBox.height / 2 - 30;  // its middle
    void report(std::string_view action) const;

private:
    void dismiss() override;

    const Offer offer_;
};
