#include "game/Configs/Credits.h"
#include "game/Popups/UtilsProducts.h"
#include "platform/Dialog.h"
#include "support/ScreenTest.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

constexpr auto kKey = "sharedCoins";

TEST_F(ScreenTest, ProductIsGrantedOnlyAfterAPost) {
    ZBSettings::write(ZBAds::kDummyAdsSetting, true);  // a dialog replaces the social network
    restart();
    const Product product{
        .name = "shared",
        .purchaseCredits = {{std::string(kCreditCoins), 100}, {std::string(kCreditBomb), 5}}};
    int notifications = 0;
    const auto subscription =
        ZBNotification::listen(kNotificationFacebookProductDidBuy, [&](auto&) { ++notifications; });
    const auto share = [&](int answer) {
        UtilsProducts::buyFacebookProduct(product, kKey);
        Frame::advance();
        Dialog::answer(answer);
        Frame::advance();
    };

    share(2);
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 0);
    EXPECT_FALSE(UtilsProducts::alreadyBoughtFacebookProduct(product, kKey));
    EXPECT_FALSE(UtilsProducts::getFacebookProductPurchaseTime(kKey));

    share(1);
    EXPECT_EQ(notifications, 1);
    restart();
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 100);
    EXPECT_EQ(ZBCredits::getCredits(kCreditBomb), 5);
    EXPECT_TRUE(UtilsProducts::alreadyBoughtFacebookProduct(product, kKey));
    EXPECT_EQ(UtilsProducts::getFacebookProductPurchaseTime(kKey), now);

    UtilsProducts::resetFacebookProductForKey(kKey);
    EXPECT_FALSE(UtilsProducts::alreadyBoughtFacebookProduct(product, kKey));
    EXPECT_FALSE(UtilsProducts::getFacebookProductPurchaseTime(kKey));
}

}  // namespace
