#include "game/Widgets/CurrencyHolder.h"

#include "game/Widgets/BuyMoreButton.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/stores/ZBCredits.h"

CurrencyHolder::CurrencyHolder(const Currency& currency, const Params& params)
    : currency_(currency),
      iapButton_(add<ButtonWidget>(buyMoreButton(currency.credit, currency.buttonPosition))),
      text_(add<UpdatableText>({.style = currency.labelStyle,
                                .value = ZBCredits::getCredits(currency.credit),
                                .position = {0, -2 + textYOffset},
                                .room = currency.labelWidth})) {
    moveTo(params.position);
    add<Image>({.image = GeneralStylesheet::hudImageSheet, .frame = currency.plate}).toBack();
}

void CurrencyHolder::onStart() {
    listen(kNotificationDidBuy, [this](auto&) { updateAmount(); });
    listen(currency_.update, [this] { updateAmount(); });
}

void CurrencyHolder::updateAmount() {
    text_.setValue(ZBCredits::getCredits(currency_.credit), {.time = 100});
}

CoinsHolder::CoinsHolder(const Params& params)
    : CurrencyHolder({.credit = kCreditCoins,
                      .plate = "bt_getmorecoins_notpressed",
                      .buttonPosition = {25, -2},
                      .labelWidth = 37,
                      .labelStyle = GeneralStylesheet::text::CoinsHolderLabel,
                      .update = kUpdateCoinsAmount},
                     params) {}

DiamondsHolder::DiamondsHolder(const Params& params)
    : CurrencyHolder({.credit = kCreditDiamonds,
                      .plate = "bt_getmorediamonds_notpressed",
                      .buttonPosition = {15, -2},
                      .labelWidth = 19,
                      .labelStyle = GeneralStylesheet::text::DiamondsHolderLabel,
                      .update = kUpdateDiamondsAmount},
                     params) {}
