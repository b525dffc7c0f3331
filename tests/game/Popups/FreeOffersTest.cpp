// Tests of free energy for videos and posts. Placeholders replace the ads and the social network.
#include <filesystem>

#include "game/Player/FreeEnergy.h"
#include "game/Popups/PopupEnergyOffer.h"
#include "game/Popups/PopupFacebookShareOffer.h"
#include "game/Widgets/ScreenRequests.h"
#include "support/PopupTest.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

constexpr double kDay = 24 * 60 * 60;

class FreeOffers : public PopupTest {
protected:
    FreeOffers() {
        ZBSettings::write(ZBAds::kDummyAdsSetting, true);
        restart();
        ZBCredits::setCredits(kCreditEnergy, 0);
    }

    static double energy() { return ZBCredits::getCredits(kCreditEnergy); }
    template <class Popup>
    Popup& open() {
        stack().popAllContents();
        Popup& popup = stack().pushContentAndStart<Popup>();
        EXPECT_TRUE(play("wait 600"));
        return popup;
    }
    void openVideoOffer() {
        open<PopupEnergyOffer>().showFreeOffersPopup();
        EXPECT_TRUE(play("wait 800"));
    }

    int interstitials = 0;
    Subscription interstitialSubscription =
        ZBNotification::listen(kNotificationShowInterstitialBanner, [this](auto&) { ++interstitials; });
};

TEST_F(FreeOffers, GiveEnergyForThreeVideosADay) {
    openVideoOffer();
    EXPECT_TRUE(play("expect 3/3 today\ntap Watch\nwait 2000\ntap closeBtn\nwait 600"));
    EXPECT_EQ(energy(), 0) << "the video was closed too early";
    EXPECT_TRUE(play("expect Loading...\nwait 20000\nexpect Watch\nkey back\nwait 600"));
    EXPECT_EQ(interstitials, 1);

    for (int seen = 1; seen <= 3; ++seen) {
        openVideoOffer();
        EXPECT_TRUE(play("tap Watch\nwait 6000\ntap closeBtn\nwait 600"));
        EXPECT_EQ(energy(), seen * kEnergyForVideo.amount());
        EXPECT_TRUE(stack().isEmpty());
        EXPECT_TRUE(play("wait 20000"));
    }
    openVideoOffer();
    EXPECT_TRUE(shows("Buy")) << "no video is left for today";

    now += kDay;
    openVideoOffer();
    EXPECT_TRUE(shows("3/3 today"));
}

TEST_F(FreeOffers, AreNotShownInTheEnergyOffer) {
    auto& offer = open<PopupEnergyOffer>();
    EXPECT_FALSE(shows("Watch") || shows("Share"));
    offer.showNoFreeOffersPopup();
    EXPECT_TRUE(
        play("wait 600\nexpect No offers available right now. Please check back later!\ntap Ok\n"
             "wait 600\nexpect Buy"));
}

TEST_F(FreeOffers, GiveEnergyForOnePostAWeek) {
    constexpr auto kPost = "tap Share\nwait 600\ntap Yes\nwait 600\nexpect Message posted!\ntap OK\nwait 600";
    open<PopupFacebookShareOffer>();
    EXPECT_TRUE(
        play("expect Share about this game on Facebook and get 100 free energy!\n"
             "tap Share\nwait 600\ntap No\nwait 600\nexpect Error\ntap OK\nwait 600"));
    EXPECT_EQ(energy(), 0) << "the player didn't post";
    EXPECT_TRUE(play(kPost));
    EXPECT_EQ(energy(), kEnergyForShare.amount());
    EXPECT_TRUE(stack().isEmpty());

    for (const int payments : {1, 2}) {
        now += payments == 1 ? 6 * kDay : kDay;
        open<PopupFacebookShareOffer>();
        EXPECT_TRUE(play(kPost));
        EXPECT_EQ(energy(), payments * kEnergyForShare.amount());
    }
}

TEST_F(FreeOffers, PayOnlyOnceForTwoPostsAtTheSameTime) {
    for (int i = 0; i < 2; ++i) stack().pushContentAndStart<PopupFacebookShareOffer>();
    EXPECT_TRUE(play("wait 600\ntap Share\nwait 600\ntap Yes\nwait 600\ntap OK\nwait 600"));
    EXPECT_TRUE(play("tap Share\nwait 600\ntap Yes\nwait 600\ntap OK\nwait 600"));
    EXPECT_EQ(energy(), kEnergyForShare.amount());
}

TEST_F(FreeOffers, CheckTheRemainingTimesWithoutSaving) {
    const std::filesystem::path settings = documents.path() / "ZBSettingsFile.json";
    kEnergyForVideo.updateTimesLeft();
    ZBCredits::removeCredits(kVideoOfferManagerCredit);
    EXPECT_EQ(kEnergyForVideo.updateTimesLeft(), 2);
    std::filesystem::remove(settings);
    EXPECT_EQ(kEnergyForVideo.updateTimesLeft(), 2);
    EXPECT_FALSE(std::filesystem::exists(settings));
}

}  // namespace
