// Energy for a video and for telling others, as a player earns it where there are placeholders for both.
#include <filesystem>

#include "game/Player/FreeEnergy.h"
#include "game/Popups/PopupEnergyOffer.h"
#include "game/Popups/PopupFacebookShareOffer.h"
#include "game/Widgets/Requests.h"
#include "support/Played.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {

constexpr auto kNothingLeft =
    "expect No offers available right now. Please check back later!\ntap Ok\nwait 600";
constexpr double kDay = 24 * 60 * 60;

class FreeOffers : public Played {
protected:
    FreeOffers() {
        ZBSettings::write(ZBAds::kDummyAdsSetting, true);
        restart();
        ZBCredits::setCredits(kCreditEnergy, 0);
        offer();
    }

    static double energy() { return ZBCredits::getCredits(kCreditEnergy); }
    void offer() {
        stack().popAllContents();
        stack().pushContentAndStart<PopupEnergyOffer>();
        EXPECT_TRUE(play("wait 600"));
    }

    int interstitials = 0;
    Subscription asked =
        ZBNotification::listen(kNotificationShowInterstitialBanner, [this](auto&) { ++interstitials; });
};

TEST_F(FreeOffers, PayForEachVideoOnceAndForThreeADay) {
    EXPECT_TRUE(play("tap Watch\nwait 700\nexpect 3/3 today\ntap Watch\nwait 2000\ntap closeBtn\nwait 600"));
    EXPECT_EQ(energy(), 0) << "left before its end";
    EXPECT_TRUE(play("expect Loading...\nwait 20000\nexpect Watch\nkey back\nwait 600"));
    EXPECT_EQ(interstitials, 1);

    for (int seen = 1; seen <= 3; ++seen) {
        offer();
        EXPECT_TRUE(play("tap Watch\nwait 700\ntap Watch\nwait 6000\ntap closeBtn\nwait 600"));
        EXPECT_EQ(energy(), seen * kEnergyForVideo.amount());
        EXPECT_TRUE(stack().isEmpty());
        EXPECT_TRUE(play("wait 20000"));
    }
    offer();
    EXPECT_TRUE(play("tap Watch\nwait 600"));
    EXPECT_TRUE(play(kNothingLeft));

    now += kDay;
    offer();
    EXPECT_TRUE(play("tap Watch\nwait 700\nexpect 3/3 today"));
}

TEST_F(FreeOffers, PayForAPostOnceAWeek) {
    EXPECT_TRUE(
        play("tap Share\nwait 700\ntap Share\nwait 600\ntap No\nwait 600\nexpect Error\ntap OK\nwait 600"));
    EXPECT_EQ(energy(), 0) << "he didn't";
    EXPECT_TRUE(play("tap Share\nwait 600\ntap Yes\nwait 600\nexpect Message posted!\ntap OK\nwait 600"));
    EXPECT_EQ(energy(), kEnergyForShare.amount());
    EXPECT_TRUE(stack().isEmpty());

    now += 6 * kDay;
    offer();
    EXPECT_TRUE(play("tap Share\nwait 600"));
    EXPECT_TRUE(play(kNothingLeft));
    now += kDay;
    offer();
    EXPECT_TRUE(
        play("tap Share\nwait 700\nexpect Share about this game on Facebook and get 100 free energy!"));
}

TEST_F(FreeOffers, PayNobodyTwiceWhoSharesTwiceAtATime) {
    for (int i = 0; i < 2; ++i) stack().pushContentAndStart<PopupFacebookShareOffer>();
    EXPECT_TRUE(play("wait 600\ntap Share\nwait 600\ntap Yes\nwait 600\ntap OK\nwait 600"));
    EXPECT_TRUE(play("tap Share\nwait 600\ntap Yes\nwait 600\ntap OK\nwait 600"));
    EXPECT_EQ(energy(), kEnergyForShare.amount());
}

TEST_F(FreeOffers, AskWithoutWriting) {
    const std::filesystem::path settings = documents.path() / "ZBSettingsFile.json";
    kEnergyForVideo.timesLeft();
    ZBCredits::removeCredits(kVideoOfferManagerCredit);
    EXPECT_EQ(kEnergyForVideo.timesLeft(), 2);
    std::filesystem::remove(settings);
    EXPECT_EQ(kEnergyForVideo.timesLeft(), 2);
    EXPECT_FALSE(std::filesystem::exists(settings));
}

TEST_F(FreeOffers, StayAwayWhereThereIsNothingToOffer) {
    EXPECT_TRUE(shows("Watch") && shows("Share"));
    ZBSettings::write(ZBAds::kDummyAdsSetting, false);
    restart();
    offer();
    EXPECT_TRUE(shows("Buy"));
    EXPECT_FALSE(shows("Watch") || shows("Share"));
}

}  // namespace
