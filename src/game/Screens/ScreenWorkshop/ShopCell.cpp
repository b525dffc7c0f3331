#include "game/Screens/ScreenWorkshop/ShopCell.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Popups/ShopStyles.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/ZBShopTransaction.h"

namespace {

constexpr double kImage = -60;
constexpr double kDescription = 19;
constexpr double kPrice = 58;
constexpr double kButton = 77;

const Product& removeAds() { return *ZBProducts::getProduct("kProductRemoveAds"); }

}  // namespace

ShopCell::ShopCell(const Params& params)
    : description(add<StyledText>({.style = ShopStyles::text::Description,
                                   .label = params.description,
                                   .position = {0, kDescription},
                                   .width = kSize.width - 16,
                                   .align = Text::Align::kCenter})),
      buyButton(add<ButtonWidget>({.style = ShopStyles::button::Buy,
                                   .name = "get " + params.imageName,
                                   .label = params.buttonLabel,
                                   .position = {0, kButton},
                                   .onRelease = [action = params.onRelease] {
                                       ZBAudio::playSound(kSFXButtonGeneric);
                                       action();
                                   }})) {
    add<Image>({.image = ShopStyles::shopImageSheet, .frame = params.imageName}).moveTo({0, kImage});
    add<Image>({.image = ShopStyles::shopImageSheet, .frame = "shop_slot"}).toBack();
}

RemoveAdsCell::RemoveAdsCell()
    : ShopCell({.imageName = "icon_noads",
                .description = "Remove Ads.",
                .buttonLabel = "Buy",
                .onRelease = [] { ZBShop::buy(&removeAds(), ZBShop::Payment::kStore); }}),
      price_(add<StyledText>({.style = ShopStyles::text::IAPPrice, .position = {0, kPrice}})) {
    if (removeAds().alreadyBoughtProduct())
        showBought("Ads Removed");
    else
        showPrice();
}

void RemoveAdsCell::onStart() {
    listen(kNotificationLoadedOnlineProducts, [this] { showPrice(); });
    listen(kNotificationDidBuy, [this](auto&) {
        if (buyButton.visible && removeAds().alreadyBoughtProduct()) showBought("Already purchased");
    });
}

void RemoveAdsCell::showPrice() { price_.setText(ZBShop::getLocalizedIAPPrice(removeAds())); }

void RemoveAdsCell::showBought(std::string_view text) {
    description.setText(text);
    buyButton.visible = price_.visible = false;
}
