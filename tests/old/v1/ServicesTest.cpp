#include <gtest/gtest.h>

#include "old/v1/ZBAnalytics.h"
#include "old/v1/ZBProductsDB.h"
#include "old/v1/ZBTransition.h"
#include "old/v1/ZBTrialsManager.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "platform/Node.h"
#include "support/StorageTest.h"
#include "zblibrary/core/DebugBuild.h"

namespace {

using namespace old::v1;

class OldServices : public StorageTest {
protected:
    OldServices() : StorageTest({{"energy", 40}, {"hat", 0}, {"coins", 10}}) {}
};

TEST_F(OldServices, RefillIgnoresTheTimeAfterTheLastFullPeriod) {
    ZBTrialsManager::init({.trialsCredit = "energy", .trialsForUpdate = 5});
    EXPECT_EQ(ZBTrialsManager::timeToFullTrials(), 20);
    now += 15;
    EXPECT_EQ(ZBTrialsManager::timeToUpdate(), -5);
    ZBTrialsManager::check();
    EXPECT_EQ(ZBCredits::getCredits("energy"), 45);
    EXPECT_EQ(ZBTrialsManager::timeToUpdate(), 10);
    now -= 100;
    ZBTrialsManager::check();
    EXPECT_EQ(ZBTrialsManager::timeToUpdate(), 110);
    now += 1000;
    ZBTrialsManager::check();
    EXPECT_EQ(ZBCredits::getCredits("energy"), 50);
    EXPECT_TRUE(ZBTrialsManager::isMaxed());

    now += 9;
    ZBCredits::setCredits("energy", 0);
    now += 1;
    ZBTrialsManager::check();
    EXPECT_EQ(ZBCredits::getCredits("energy"), 5) << "periods continue while the credit is full";
    ZBTrialsManager::init({.trialsCredit = "energy", .trialsForUpdate = 0, .updateTime = 0});
    ZBTrialsManager::check();
    EXPECT_GT(ZBTrialsManager::timeToFullTrials(), 1e9);
}

TEST_F(OldServices, RefillContinuesWithADamagedSetting) {
    for (const Json& damaged : {Json(7), Json{{"lastUpdateTime", "noon"}}, Json::object()}) {
        ZBSettings::write("kTrialsManagerKey", damaged);
        ZBCredits::setCredits("energy", 0);
        ZBTrialsManager::init({.trialsCredit = "energy"});
        now += 10;
        ZBTrialsManager::check();
        EXPECT_EQ(ZBCredits::getCredits("energy"), 1) << damaged;
    }
}

TEST_F(OldServices, CancelsAllTransitionsAtOnce) {
    Group node;
    std::string cancelled;
    const auto tween = [&](char name) {
        return Tween::to(node,
                         {.x = 100, .time = 1000, .onCancel = [&cancelled, name] { cancelled += name; }});
    };
    ZBTransition::start(tween('a'));
    ZBTransition::start(tween('b'), false);
    const Tween otherTween = tween('c');
    Frame::advance();
    ZBTransition::cancelAll();
    ZBTransition::cancelAll();
    EXPECT_EQ(cancelled, "a");

    TransitionControls controls;
    EXPECT_EQ(controls.startTransition(tween('1')), 1);
    controls.startTransition("1", tween('f'));
    controls.startTransition(1, tween('2'));
    EXPECT_EQ(cancelled, "a1");
    controls.startTransition(2, tween('3'));
    EXPECT_EQ(controls.startTransition(tween('4')), 3);
    EXPECT_EQ(cancelled, "a1") << "the new number was unused";
    controls.cancelTransition("none");
    controls.cancelAllTransitions();
    EXPECT_EQ(cancelled.size(), 6U);
    Frame::advanceFor(1500);
}

TEST_F(OldServices, DissolveFadesOneNodeIntoAnother) {
    std::optional<Group> morning(std::in_place);
    Group noon;
    morning->alpha = 0.5;
    ZBTransition::start(ZBTransition::dissolve(*morning, noon, 1000, 500));
    EXPECT_EQ(noon.alpha, 0);
    Frame::advanceFor(1000);
    EXPECT_NEAR(noon.alpha, 0.5, 0.05);
    EXPECT_NEAR(morning->alpha, 0.25, 0.025);
    morning.reset();
    Frame::advanceFor(1000);
    EXPECT_EQ(noon.alpha, 1);
}

TEST_F(OldServices, EventNamesContainAllParameters) {
    const bool wasDebugBuild = std::exchange(isDebugBuild, false);
    std::vector<std::string> logged;
    bool failsNext = false;
    ZBAnalytics::start(
        {.keys = {{ZBStore::kApple, "key"}},
         .init = [&](const std::string& key) { logged.push_back(key); },
         .logEvent =
             [&](const std::string& event, const ZBAnalytics::EventParams& params) {
                 if (std::exchange(failsNext, false)) throw std::runtime_error("no network");
                 logged.push_back(event + (params.contains("event") ? " " + params.at("event") : ""));
             }},
        ZBStore::kApple);
    ZBAnalytics::sendEventHit("ZB-General", "Rating", "Ok", 3);
    ZBAnalytics::sendEventHit("ZB-General", "Rating", {}, 3);
    ZBAnalytics::sendSocialHit("Twitter", "ZB-Send Tweet");
    failsNext = true;
    ZBAnalytics::sendEventHit("a", "b");
    for (int frame = 0; frame < 3; ++frame) Errors::report("oh");
    EXPECT_EQ(logged,
              (std::vector<std::string>{"key", "ZB-General-Rating-Ok-3", "ZB-General-Rating-3",
                                        "Twitter-ZB-Send Tweet", "analyticsError a-b", "orvaneError"}));
    ZBAnalytics::stop();
    isDebugBuild = wasDebugBuild;
}

TEST_F(OldServices, SavesProductsInAFile) {
    const auto file = documents.path() / "old.db";
    const Product hat{
        .name = "hat", .purchaseCredits = {{"hat", 1}}, .chargeCredits = {{{"coins", 4}}}, .productId = "h"};
    const Product potion{.name = "potion", .purchaseCredits = {{"energy", 5}}, .consumable = true};
    {
        ZBProductsDB products(file);
        products.createDB({hat, potion});
        products.createDB({hat});
        products.addNewProduct({.name = "potion", .productId = "p"});
        EXPECT_EQ(products.getProduct("potion")->productId, "p");
        EXPECT_EQ(products.getProductForId("p")->name, "potion");
        EXPECT_EQ(products.getIAPProductsList(), (std::vector<std::string>{"h", "h"}));
    }
    const ZBProductsDB products(file);
    const Product found = products.getProduct("hat").value();
    EXPECT_EQ(found.chargeCredits, hat.chargeCredits);
    EXPECT_TRUE(ZBProductsDB::canBuyProductWithCredits(found));
    ZBProductsDB::buyProduct(found);
    EXPECT_EQ(ZBCredits::getCredits("coins"), 6);
    EXPECT_EQ(ZBProductsDB::getPurchaseCount(found), 1);
    EXPECT_FALSE(ZBProductsDB::canBuyProductWithCredits(found));
    ZBProductsDB::buyProduct(found, true);
    EXPECT_EQ(ZBCredits::getCredits("coins"), 6);
    EXPECT_FALSE(products.getProduct("potion")->productIsCreditPurchaseable());
    EXPECT_EQ(ZBProductsDB::getPurchaseCount(potion), 0);
    EXPECT_FALSE(products.getProduct("x'; DROP TABLE product; --"));
}

}  // namespace
