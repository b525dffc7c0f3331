#include "game/Widgets/CurrencyHolder.h"

#include "game/Configs/Credits.h"
#include "game/Widgets/BuyMoreButton.h"
#include "zblibrary/stores/ZBCredits.h"

CurrencyHolder::CurrencyHolder(const Currency& currency, const Params& params)
    : currency_(currency),
      iapButton_(add<ButtonWidget>(buyMoreButton(currency.credit, currency.buttonPosition))),
      text_(add<UpdatableText>({.style = currency.labelStyle,
                                .value = ZBCredits::getCredits(currency.credit),
                                .room = currency.labelWidth})) {
    moveTo(params.position);
    add<Image>({.image = GeneralStylesheet::hudImageSheet, .frame = currency.plate}).toBack();
}

void CurrencyHolder::onStart() {
    listen(ZBNotification::listenFor(kCreditChanged, currency_.credit, [this](auto&) { updateAmount(); }));
}

void CurrencyHolder::updateAmount() {
    text_.setValue(ZBCredits::getCredits(currency_.credit), {.time = 100});
}

CoinsHolder::CoinsHolder(const Params& params)
    : CurrencyHolder({.credit = kCreditCoins,
                      .plate = "bt_getmorecoins_notpressed",
                      .buttonPosition = {25, -2},
                      .labelWidth = 37,
                      .labelStyle = GeneralStylesheet::text::CoinsHolderLabel},
                     params) {}

DiamondsHolder::DiamondsHolder(const Params& params)
    : CurrencyHolder({.credit = kCreditDiamonds,
                      .plate = "bt_getmorediamonds_notpressed",
                      .buttonPosition = {15, -2},
                      .labelWidth = 19,
                      .labelStyle = GeneralStylesheet::text::DiamondsHolderLabel},
                     params) {}
