// What a button does for coins, diamonds or money: nobody pays by tapping on.
//
//     add<ButtonWidget>({.style = green, .label = "Buy", .onRelease = paid([this] { buy(); })});
#pragma once

#include <utility>

#include "platform/Haste.h"
#include "zblibrary/widgets/ButtonWidget.h"

template <class Action>
TouchAction paid(Action action) {
    return [action = std::move(action)](const Touch& touch) {
        if (!Touches::isHasty(touch.id)) action();
    };
}

// The same for what one buys several of, each for the same price: whoever has bought one on purpose may go on
// at an easy pace.
template <class Action>
TouchAction paidEach(Action action) {
    return [action = std::move(action), last = Touch()](const Touch& touch) mutable {
        constexpr double kEasyPause = 250;            // ms between two taps
        const bool goesOn = touch.id == last.id + 1;  // nothing else was touched since
        const bool isMeant =
            !Touches::isHasty(touch.id) || (goesOn && touch.startTime - last.time >= kEasyPause);
        last = isMeant || goesOn ? touch : Touch();
        if (isMeant) action();
    };
}
