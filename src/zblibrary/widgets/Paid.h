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
