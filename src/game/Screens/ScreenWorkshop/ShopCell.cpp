#include "game/Screens/ScreenWorkshop/ShopCell.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Popups/ShopStyles.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/ZBShopTransaction.h"

namespace {

constexpr double kImageLine = -60;
constexpr double kDescriptionLine = 19;
constexpr double kPriceLine = 54;
constexpr double kButtonLine = 77;

const Product& removeAds() { return *ZBProducts::getProduct("kProductRemoveAds"); }

}  // namespace

ShopCell::ShopCell(const Params& params)
    : description(add<StyledText>({.style = ShopStyles::text::Description,
                                   .label = params.description,
                                   .position = {0, kDescriptionLine},
                                   .width = kSize.width - 16,
                                   .align = Text::Align::kCenter})),
      buyButton(add<ButtonWidget>({.style = ShopStyles::button::Buy,
                                   .name = "get " + params.imageName,
                                   .label = params.buttonLabel,
                                   .position = {0, kButtonLine},
                                   .onRelease = params.onRelease})) {
    add<Image>({.image = ShopStyles::shopImageSheet, .frame = params.imageName}).moveTo({0, kImageLine});
    add<Image>({.image = ShopStyles::shopImageSheet, .frame = "shop_slot"}).toBack();
}

RemoveAdsCell::RemoveAdsCell()
    : ShopCell({.imageName = "icon_noads",
                .description = "Remove Ads.",
                .buttonLabel = "Buy",
                .onRelease =
                    [] {
                        ZBAudio::playSound(kSFXButtonGeneric);
                        ZBShop::buy(&removeAds(), ZBShop::Payment::kStore);
                    }}),
      price_(add<StyledText>({.style = ShopStyles::text::IAPPrice, .position = {0, kPriceLine}})) {
    if (removeAds().alreadyBoughtProduct())
        showBought("Ads Removed");
    else
        showPrice();
    priceSubscription_ = ZBNotification::listen(kNotificationLoadedOnlineProducts, [this] { showPrice(); });
    purchaseSubscription_ = ZBNotification::listen(kNotificationDidBuy, [this](auto&) {
        if (buyButton.visible && removeAds().alreadyBoughtProduct()) showBought("Already purchased");
    });
}

void RemoveAdsCell::showPrice() { price_.setText(ZBShop::getLocalizedIAPPrice(removeAds())); }

void RemoveAdsCell::showBought(std::string_view text) {
    description.setText(text);
    buyButton.visible = price_.visible = false;
}
