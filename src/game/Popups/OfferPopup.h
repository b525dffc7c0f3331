// What the offers of energy have in common: a question, a row of buttons, one to decline it, and the maker
// hears what the player does.
#pragma once

#include <string>
#include <string_view>

#include "zblibrary/life/Popup.h"

class OfferPopup : public BoxPopup {
protected:
    struct Offer {
        std::string question;
        const char* declined;         // what the maker hears then
        bool tellsVideosLeft = true;  // with everything that he hears
        Size size{220, 150};
    };
    OfferPopup(ZBContentStack& stack, Offer offer);

    double rowOfButtons() const { return offer_.size.height / 2 - 30; }  // its middle
    void report(std::string_view action) const;

private:
    void dismiss() override;

    const Offer offer_;
};
