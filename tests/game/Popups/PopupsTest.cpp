#include "game/Player/DBInfoManager.h"
#include "game/Popups/PopupBalloonUnlock.h"
#include "game/Popups/PopupBlueprint.h"
#include "game/Popups/PopupEnergyOffer.h"
#include "game/Popups/PopupEquip.h"
#include "game/Popups/PopupShop.h"
#include "game/Widgets/ScreenRequests.h"
#include "platform/Dialog.h"
#include "support/PopupTest.h"
#include "zblibrary/screens/ContentFade.h"
#include "zblibrary/screens/PopupGeneric.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

class Popups : public PopupTest {
protected:
    // The requests that popups send to the screen, in order.
    std::string requests;
    Subscription shop = ZBNotification::listen(kShowShopPopupNotification, [this](auto& credit) {
        requests += "shop " + std::string(credit) + (stack().isEmpty() ? ", " : " above, ");
    });
    Subscription workshop = ZBNotification::listen(kGoToWorkshopNotification, [this](auto& tab) {
        if (tab == WorkshopTab::kForge && stack().isEmpty()) requests += "forge, ";
    });
    Subscription collected = ZBNotification::listen(kBlueprintCollectedNotification, [this](int blueprint) {
        requests += "collected " + std::to_string(blueprint) + ", ";
    });
};

TEST_F(Popups, ReportThePressedButtonAfterClosing) {
    for (const auto& [commands, expected] : {std::pair{"wait 600\ntap Yes\nwait 300", 1},
                                             {"wait 600\ntap No\nwait 300", 2},
                                             {"wait 600\nkey back\nwait 300", 2},
                                             {"wait 600\npress 0 Yes\nkey back\nrelease 0\nwait 300", 2},
                                             {"wait 100\nkey back\npress 0 Yes\nrelease 0\nwait 600", 0},
                                             {"wait 600\ntap 10 10\nwait 300", 0}}) {
        int answer = 0;
        stack().pushContentAndStart<PopupGeneric>({.buttons = {"Yes", "No"},
                                                   .callback =
                                                       [&](int button) {
                                                           EXPECT_TRUE(stack().isEmpty());
                                                           answer = button;
                                                       },
                                                   .backButtonIndex = 2});
        EXPECT_TRUE(play(commands));
        EXPECT_EQ(answer, expected) << commands;
        stack().popAllContents();
    }
}

TEST_F(Popups, OpenTheForgeOnCraftButNotOnOk) {
    stack().pushContentAndStart<PopupBlueprint>(3);
    EXPECT_TRUE(play("wait 600\nexpect NEW PICKAXE\nexpect Iron Pick\ntap Craft\nwait 300"));
    EXPECT_EQ(requests, "forge, ");
    stack().pushContentAndStart<PopupBlueprint>(39).changeCraftButton();
    EXPECT_TRUE(play("wait 600\nexpect Rescue Machine\ntap OK\nwait 300"));
    EXPECT_EQ(requests, "forge, collected 39, ");
}

TEST_F(Popups, HideThePopupBelowUntilTheyClose) {
    stack().pushContentAndStart<PopupBlueprint>(3);
    EXPECT_TRUE(shows("Iron Pick"));
    stack().pushContentAndStart<PopupShop>(kCreditDiamonds);
    EXPECT_FALSE(shows("Iron Pick"));
    EXPECT_TRUE(play("wait 700\nkey back\nwait 700"));
    EXPECT_TRUE(shows("Iron Pick"));
    stack().pushContentAndStart<ContentFade>({.fadeInTime = 500});
    EXPECT_TRUE(shows("Iron Pick")) << "until it is dark";
}

TEST_F(Popups, EquipOnlyTheShownItem) {
    const Player before = DBInfoManager::getPlayer();
    stack().pushContentAndStart<PopupEquip>(DBInfoManager::getEquipById(20).value());
    EXPECT_TRUE(play("wait 600\ntap btClose\nwait 300"));
    EXPECT_EQ(DBInfoManager::getPlayer().weapon.id, before.weapon.id);

    stack().pushContentAndStart<PopupEquip>(DBInfoManager::getEquipById(20).value());
    EXPECT_TRUE(play("wait 600\ntap Equip\nwait 300"));
    const Player after = DBInfoManager::getPlayer();
    EXPECT_EQ(after.weapon.id, 20);
    EXPECT_EQ(after.pick.id, before.pick.id);
    EXPECT_EQ(after.armor.id, before.armor.id);
}

TEST_F(Popups, SellForCoins) {
    ZBCredits::setCredits(kCreditCoins, 50);
    const double bombs = ZBCredits::getCredits(kCreditBomb);
    stack().pushContentAndStart<PopupShop>(kCreditBomb);
    EXPECT_TRUE(play("wait 600\ntap buy kProductBombPack1"));
    EXPECT_EQ(ZBCredits::getCredits(kCreditBomb), bombs + 1);
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 20);
    EXPECT_EQ(requests, "");

    EXPECT_TRUE(play("tap buy kProductBombPack1"));
    EXPECT_EQ(ZBCredits::getCredits(kCreditBomb), bombs + 1);
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 20);
    EXPECT_EQ(requests, "shop kCreditCoins above, ");
}

TEST_F(Popups, SellDiamondsForMoney) {
    const double before = ZBCredits::getCredits(kCreditDiamonds);
    stack().pushContentAndStart<PopupShop>(kCreditDiamonds);
    EXPECT_TRUE(play("wait 1000\ntap buy kProductDiamondPack1\nwait 1000"));
    ASSERT_TRUE(Dialog::current());
    Dialog::answer(2);
    EXPECT_TRUE(play("wait 1000"));
    EXPECT_GT(ZBCredits::getCredits(kCreditDiamonds), before);
}

TEST_F(Popups, SellEnergyForCreditsOrElseForMoney) {
    ZBCredits::setCredits(kCreditCoins, 45);
    stack().pushContentAndStart<PopupEnergyOffer>();
    EXPECT_TRUE(play("wait 600\ntap Buy\nwait 300"));
    EXPECT_EQ(requests, "shop kCreditEnergy, ");

    ZBCredits::setCredits(kCreditCoins, 44);  // too few for the smallest pack
    const double energy = ZBCredits::getCredits(kCreditEnergy);
    stack().pushContentAndStart<PopupEnergyOffer>();
    EXPECT_TRUE(play("wait 600\ntap Buy\nwait 3000"));
    EXPECT_EQ(requests, "shop kCreditEnergy, ");
    ASSERT_TRUE(Dialog::current());
    Dialog::answer(2);
    EXPECT_TRUE(play("wait 3000"));
    EXPECT_GT(ZBCredits::getCredits(kCreditEnergy), energy + 100);
}

TEST_F(Popups, ShowTheNewContinentAfterANewBalloon) {
    stack().pushContentAndStart<PopupBalloonUnlock>(balloonUpgradable().levels[2].info);
    EXPECT_TRUE(play("wait 600\nexpect Winter Explorer\nkey back\nwait 700\nexpect Kryos\ntap Ok\nwait 300"));
    EXPECT_TRUE(stack().isEmpty());
}

}  // namespace
