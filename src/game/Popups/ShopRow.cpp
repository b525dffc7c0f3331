#include "game/Popups/ShopRow.h"

#include <fmt/format.h>

#include "game/Configs/Credits.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Widgets/ScreenRequests.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/ZBShopTransaction.h"

namespace {

constexpr double kRight = ShopRow::kSize.width / 2;
constexpr double kPriceY = -13.5;

}  // namespace

ShopRow::ShopRow(const Params& params)
    : product(params.product),
      price(add<StyledText>({.style = params.priceStyle,
                             .position = {kRight - params.priceFromRight, kPriceY},
                             .anchor = {1, 0.5}})) {
    add<Image>({.image = ShopStyles::shopImageSheet, .frame = "list_box"}).toBack();
    Image& image = add<Image>({.image = ShopStyles::shopImageSheet, .frame = product.imageName});
    image.moveTo({25 - kRight, -1.5});
    image.scaleTo(0.85);
    const CreditEntry& goods = product.purchaseCredits.at(0);
    add<StyledText>({.style = ShopStyles::text::Price,
                     .label = fmt::format("{:.0f} {}", goods.quantity, product.unitName),
                     .position = {-5, -2}});
    ButtonWidget& button = add<ButtonWidget>({.style = params.buyStyle,
                                              .name = "buy " + product.name,
                                              .label = "Buy",
                                              .position = {kRight - 9, 7},
                                              .onRelease = [this] {
                                                  ZBAudio::playSound(kSFXButtonBuy);
                                                  buy();
                                              }});
    button.anchor = {1, 0.5};
}

CellIGC::CellIGC(const Product& sold, const ButtonStyle& buyStyle)
    : ShopRow({.product = sold,
               .buyStyle = buyStyle,
               .priceStyle = ShopStyles::text::Price,
               .priceFromRight = 28}) {
    const CreditEntry& charge = product.chargeCredits.value().at(0);
    price.setText(fmt::format("{:.0f}", charge.quantity));
    add<Image>({.image = ShopStyles::shopImageSheet,
                .frame = charge.name == kCreditCoins ? "coin_small" : "diamond_small"})
        .moveTo({kRight - 18, kPriceY});
}

void CellIGC::buy() {
    if (product.canBuyProductWithCredits())
        ZBShop::buy(&product, ZBShop::Payment::kCredits);
    else
        ZBNotification::announce(kShowShopPopupNotification, product.chargeCredits->at(0).name);
}

CellIAP::CellIAP(const Product& sold)
    : ShopRow({.product = sold,
               .buyStyle = ShopStyles::button::BuyPopup,
               .priceStyle = ShopStyles::text::IAPPrice,
               .priceFromRight = 12}) {
    showPrice();
    priceSubscription_ = ZBNotification::listen(kNotificationLoadedOnlineProducts, [this] { showPrice(); });
}

void CellIAP::showPrice() { price.setText(ZBShop::getLocalizedIAPPrice(product)); }

void CellIAP::buy() { ZBShop::buy(&product, ZBShop::Payment::kStore); }
