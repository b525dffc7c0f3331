#include "game/Widgets/Currencies.h"

#include "game/Configs/Credits.h"
#include "game/Widgets/BuyMoreButton.h"

using namespace GeneralStylesheet;

CurrencyHolder::Params Currencies::coins(Point position) {
    return {.credit = std::string(kCreditCoins),
            .plate = {.image = hudImageSheet, .frame = "bt_getmorecoins_notpressed"},
            .style = text::CoinsHolderLabel,
            .maxWidth = 33,
            .button = buyMoreButton(kCreditCoins, {25, -2}),
            .position = position};
}

CurrencyHolder::Params Currencies::diamonds(Point position) {
    return {.credit = std::string(kCreditDiamonds),
            .plate = {.image = hudImageSheet, .frame = "bt_getmorediamonds_notpressed"},
            .style = text::DiamondsHolderLabel,
            .maxWidth = 17,
            .button = buyMoreButton(kCreditDiamonds, {15, -2}),
            .position = position};
}
