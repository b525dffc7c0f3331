// The small plus button next to the player's coins, diamonds or energy. It opens the shop for `credit`.
#pragma once

#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/ScreenRequests.h"
#include "zblibrary/widgets/ButtonWidget.h"

inline ButtonWidget::Params buyMoreButton(std::string_view credit, Point position) {
    return {.style = GeneralStylesheet::button::BuyMore,
            .name = "buy " + std::string(credit),
            .position = position,
            .onRelease = [credit] { ZBNotification::announce(kShowShopPopupNotification, credit); }};
}
