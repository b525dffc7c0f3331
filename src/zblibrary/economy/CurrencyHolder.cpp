#include "zblibrary/economy/CurrencyHolder.h"

#include "zblibrary/storage/ZBCredits.h"

CurrencyHolder::CurrencyHolder(const Params& params)
    : credit_(params.credit),
      iapButton_(add<ButtonWidget>(params.button)),
      amount_(add<UpdatableText>(
          {.style = params.style, .value = ZBCredits::getCredits(credit_), .maxWidth = params.maxWidth})) {
    moveTo(params.position);
    add<Image>(params.plate).toBack();
}

void CurrencyHolder::onStart() {
    amount_.setValue(ZBCredits::getCredits(credit_));
    listen(ZBNotification::listenFor(kCreditChanged, credit_, [this](auto&) {
        amount_.setValue(ZBCredits::getCredits(credit_), {.time = 100});
    }));
}
