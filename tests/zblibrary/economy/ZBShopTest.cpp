#include <gtest/gtest.h>

#include "platform/Device.h"
#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/ZBShopTransaction.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/economy/stores/DesktopStore.h"
#include "zblibrary/economy/stores/ZBWindowsPhoneIAP.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

using ZBShop::Payment;

const std::vector<Product> kGoods{
    {.name = "RemoveAds", .purchaseCredits = {{"NoAds", 100}}, .productId = "removeads"},
    {.name = "Diamonds", .purchaseCredits = {{"Diamonds", 10}}, .productId = "diamonds", .consumable = true},
    {.name = "Coins",
     .purchaseCredits = {{"Coins", 300}},
     .chargeCredits = CreditList{{"Diamonds", 1}},
     .consumable = true},
};

// The tests simulate the phone's native host, which makes the purchases.
class ZBShopTest : public testing::Test {
protected:
    ZBShopTest() {
        Screen::setPixelSize({1136, 640});
        ZBCredits::start({});
        ZBProducts::start(kGoods);
        ZBShop::start(std::make_unique<ZBWindowsPhoneIAP>());
    }
    ~ZBShopTest() override {
        ZBShop::stop();
        ZBProducts::stop();
        ZBCredits::stop();
        while (Dialog::current()) answerAlert(0);
    }

    static const Product* product(const char* name) { return ZBProducts::getProduct(name); }
    static void listProducts(const Json& products) {
        NativeBridge::emit("WP8IAP-loadedProductsEvent", {{"products", products}});
    }
    static void listProducts() {
        listProducts({{{"productIdentifier", "diamonds"}, {"localizedPrice", "$0.99"}},
                      {{"productIdentifier", "removeads"}, {"localizedPrice", nullptr}}});
    }
    static void sendTransaction(const char* state, const char* id, const Json& errorString = nullptr) {
        NativeBridge::emit(
            "WP8IAP-transactionEvent",
            {{"transaction", {{"state", state}, {"productIdentifier", id}, {"errorString", errorString}}}});
    }
    // Closes the alert and returns its message.
    static std::string answerAlert(int button = 1) {
        const std::string message = Dialog::current() ? Dialog::current()->message : "no alert";
        Dialog::answer(button);
        Frame::advance();
        return message;
    }
    void expectEvents(const char* situation, const std::string& announced, bool isBusy) {
        EXPECT_EQ(std::exchange(events, ""), announced) << situation;
        EXPECT_EQ(Dialog::isBusy(), isBusy) << situation;
    }
    template <class... Payload>
    Subscription record(const Notification<Payload...>& notification, const std::string& word) {
        return ZBNotification::listen(
            notification, [this, word](auto& payload) { events += word + " " + nameOf(payload) + " "; });
    }
    Subscription recordHostCall(const char* event, const std::string& word) {
        return NativeBridge::registerHandler(event, [this, word](const Json& fields) {
            events += word + " " + fields.at("productId").get<std::string>() + " ";
            return Json();
        });
    }
    static std::string nameOf(const Product& item) { return item.name; }
    static std::string nameOf(const Product* item) { return item ? item->name : "-"; }
    static std::string nameOf(const std::string& name) { return name; }

    TemporaryFolder documents{Files::Folder::kDocuments};
    std::string events;
    Subscription did = record(kNotificationDidBuy, "bought"), didNot = record(kNotificationDidNotBuy, "not"),
                 missing = record(kNotificationProductNotAvailable, "missing"),
                 asked = recordHostCall("WP8IAP-callPurchaseProduct", "host:"),
                 finished = recordHostCall("WP8IAP-callFinishTransaction", "finish");
};

TEST_F(ZBShopTest, SellsForCredits) {
    ZBShop::buy(product("Coins"), Payment::kCredits);
    expectEvents("no diamond", "not Coins ", false);
    EXPECT_EQ(answerAlert(), "Not enough credits to make purchase.");
    ZBCredits::setCredits("Diamonds", 1);
    ZBShop::buy(product("Coins"), Payment::kCredits);
    expectEvents("one diamond", "bought Coins ", false);
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 0);
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 300);

    ZBShop::buy(product("Coins"), Payment::kCredits, {.fallbackProduct = "Diamonds"});
    EXPECT_EQ(answerAlert(), "Not enough credits, would you like to buy this item?");
    expectEvents("offer refused", "not Diamonds ", false);
}

TEST_F(ZBShopTest, BuyWithCreditsSellsOwnedProductsAgain) {
    const Product hat{
        .name = "Hat", .purchaseCredits = {{"Hats", 1}}, .chargeCredits = CreditList{{"Coins", 5}}};
    ZBCredits::setCredits("Coins", 20);
    ZBShop::buyWithCredits(hat);
    ZBShop::buy(&hat, Payment::kCredits);
    EXPECT_EQ(answerAlert(), "You already bought this item.");
    ZBShop::buyWithCredits(hat);
    expectEvents("twice in all", "bought Hat not Hat bought Hat ", false);
    EXPECT_EQ(ZBCredits::getCredits("Hats"), 2);
}

TEST_F(ZBShopTest, BuysFromTheStore) {
    EXPECT_EQ(ZBShop::getLocalizedIAPPrice(*product("Diamonds")), "");
    listProducts();
    EXPECT_EQ(ZBShop::getLocalizedIAPPrice(*product("Diamonds")), "$0.99");

    ZBShop::buy(product("Diamonds"), Payment::kStore);
    expectEvents("ordered", "", true);
    Frame::advance();
    expectEvents("a frame later", "host: diamonds ", true);
    sendTransaction("purchased", "diamonds");
    expectEvents("delivered", "bought Diamonds finish diamonds ", true);
    sendTransaction("purchased", "diamonds");
    expectEvents("sent twice", "finish diamonds ", false);
    sendTransaction("consumed", "diamonds");
    expectEvents("consumed", "finish diamonds ", false);
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 10);

    ZBShop::buy(product("Diamonds"), Payment::kStore);
    Frame::advance();
    sendTransaction("purchased", "diamonds");
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 20);
}

TEST_F(ZBShopTest, DeliversAPurchaseOnceAfterAnUnknownError) {
    listProducts();
    ZBShop::buy(product("Diamonds"), Payment::kStore);
    Frame::advance();
    NativeBridge::emit(
        "WP8IAP-transactionEvent",
        {{"transaction", {{"state", "lost"}, {"productIdentifier", "diamonds"}, {"isError", true}}}});
    expectEvents("ended", "host: diamonds not Diamonds finish diamonds ", false);
    ZBShop::buy(product("Diamonds"), Payment::kStore);
    Frame::advance();
    for (int i = 0; i < 2; ++i) sendTransaction("purchased", "diamonds");  // reported twice
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 10);
}

// The busy indicator disappears after a time-out, so the player may order again before the store responds.
TEST_F(ZBShopTest, DeliversEveryPurchaseOfAConsumable) {
    listProducts();
    for (int i = 0; i < 2; ++i) ZBShop::buy(product("Diamonds"), Payment::kStore);
    Frame::advance();
    for (int i = 0; i < 3; ++i) sendTransaction("purchased", "diamonds");  // one purchase is reported twice
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 20);

    ZBShop::buy(product("Diamonds"), Payment::kStore);
    Frame::advance();
    sendTransaction("cancelled", "diamonds");
    sendTransaction("purchased", "diamonds");
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 20);
}

TEST_F(ZBShopTest, RefundsOnlyIfThePlayerStillHasTheCredits) {
    const Product pack{.name = "Pack",
                       .purchaseCredits = {{"Gems", 10}},
                       .extraCredits = {{"Gems", 2}},
                       .chargeCredits = CreditList{{"Coins", 30}, {"Coins", 20}},
                       .consumable = true};
    ZBCredits::setCredits("Coins", 40);
    EXPECT_FALSE(pack.hasEnoughChargedCredits());
    ZBCredits::setCredits("Gems", 11);
    ZBShop::refundWithCredits(pack);
    EXPECT_EQ(ZBCredits::getCredits("Gems"), 11);
    ZBCredits::setCredits("Gems", 12);
    ZBShop::refundWithCredits(pack);
    EXPECT_EQ(ZBCredits::getCredits("Gems"), 0);
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 90);
}

// The store reports a purchase again and again until it is finished.
TEST_F(ZBShopTest, FinishesAPurchaseWhenListenersThrowOrRestartTheShop) {
    const Subscription fails = ZBNotification::listen(
        kNotificationTransactionComplete, [](auto&) { throw std::runtime_error("a failing listener"); });
    sendTransaction("purchased", "diamonds");
    expectEvents("one listener fails", "bought Diamonds finish diamonds ", false);

    const Subscription restarts = ZBNotification::listen(kNotificationDidBuy, [](auto&) {
        ZBShop::stop();
        ZBProducts::stop();
        ZBProducts::start(kGoods);
        ZBShop::start(std::make_unique<ZBWindowsPhoneIAP>());
    });
    sendTransaction("purchased", "removeads");
    expectEvents("one listener restarts the shop", "bought RemoveAds finish removeads ", false);
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 10);
}

TEST_F(ZBShopTest, GrantsARestoredProductAgainDependingOnTheStore) {
    const auto restoreAds = [](ZBStore store) {
        ZBShop::stop();
        ZBShop::start(std::make_unique<ZBWindowsPhoneIAP>(), {.store = store});
        sendTransaction("restored", "removeads");
        return ZBCredits::getCredits("NoAds");
    };
    EXPECT_EQ(restoreAds(ZBStore::kMicrosoft), 100);
    EXPECT_EQ(restoreAds(ZBStore::kMicrosoft), 100);
    EXPECT_EQ(restoreAds(ZBStore::kApple), 200);
    Product once = *product("RemoveAds");
    once.limitRestore = true;
    ZBProducts::addNewProduct(once);
    EXPECT_EQ(restoreAds(ZBStore::kApple), 200);
}

TEST_F(ZBShopTest, BypassOnlineProductsSellsUnlistedProducts) {
    ZBShop::stop();
    ZBShop::start(std::make_unique<ZBWindowsPhoneIAP>(), {.bypassOnlineProducts = true});
    ZBShop::displayIAPOffer(*product("Diamonds"), "Ten diamonds?", "Look!");
    EXPECT_EQ(answerAlert(2), "Ten diamonds?");
    Frame::advance();
    expectEvents("accepted", "host: diamonds ", true);
}

TEST_F(ZBShopTest, ReloadsTheListForAProductAddedAfterTheRequest) {
    ZBProducts::addNewProduct({.name = "Gift", .productId = "gift"});  // the first list is still loading
    ZBShop::buy(product("Gift"), Payment::kStore);
    listProducts();
    expectEvents("missing in the first list", "", true);
    listProducts({{{"productIdentifier", "gift"}}});
    Frame::advance();
    expectEvents("found in the second", "host: gift ", true);
}

TEST_F(ZBShopTest, HidesTheBusyIndicatorHoweverAPurchaseEnds) {
    ZBShop::buy(product("Diamonds"), Payment::kStore);
    expectEvents("the list is loading", "", true);
    Timer::cancelAll();  // must not stop the time-out
    Frame::advanceFor(91'000);
    EXPECT_EQ(answerAlert(), "Product not available");
    expectEvents("no list", "missing Diamonds ", false);

    ZBShop::buy(product("Diamonds"), Payment::kStore);
    listProducts(Json::array());
    EXPECT_EQ(answerAlert(), "Product not available");
    expectEvents("an empty list", "missing Diamonds ", false);
    ZBShop::buy(product("Diamonds"), Payment::kStore);
    listProducts();
    Frame::advance();
    expectEvents("a better list", "host: diamonds ", true);
    Frame::advanceFor(91'000);
    expectEvents("no response", "not Diamonds ", false);

    for (const char* state : {"cancelled", "failed"}) {
        ZBShop::buy(product("Diamonds"), Payment::kStore);
        Frame::advance();
        sendTransaction(state, "diamonds", "Your card has expired.");
        expectEvents(state, "host: diamonds not Diamonds finish diamonds ", false);
    }
    EXPECT_EQ(answerAlert(), "Your card has expired.");
    deviceInfo.system = "winphone";  // its store shows its own message
    sendTransaction("failed", "diamonds");
    EXPECT_EQ(answerAlert(), "no alert");
    deviceInfo = {};
    expectEvents("failed for no reason", "not Diamonds finish diamonds ", false);

    ZBShop::buy(product("Diamonds"), Payment::kStore);
    Frame::advance();
    sendTransaction("purchased", "diamonds");
    expectEvents("delivered", "host: diamonds bought Diamonds finish diamonds ", true);
    Frame::advanceFor(91'000);
    expectEvents("never consumed", "", false);
    ZBShop::restore();
    Frame::advanceFor(9'000);
    expectEvents("nothing restored yet", "", true);
    Frame::advanceFor(2'000);
    expectEvents("nothing to restore", "", false);

    ZBShop::buy(product("Diamonds"), Payment::kStore);
    Frame::advance();
    events.clear();
    sendTransaction("purchased", "unknown");
    expectEvents("an unknown product", "not - ", false);  // not finished, so the store will report it again
}

TEST_F(ZBShopTest, GrantsAOneTimeProductOnce) {
    listProducts();
    sendTransaction("purchased", "removeads");  // ordered before a restart
    expectEvents("after a restart", "bought RemoveAds finish removeads ", false);
    ZBShop::buy(product("RemoveAds"), Payment::kStore);
    EXPECT_EQ(answerAlert(), "You already bought this item.");
    expectEvents("again", "not RemoveAds ", false);
    ZBShop::restore();
    EXPECT_TRUE(Dialog::isBusy());
    sendTransaction("restored", "removeads");
    expectEvents("restored", "finish removeads ", false);
    EXPECT_EQ(ZBCredits::getCredits("NoAds"), 100);
    ZBCredits::setCredits("NoAds", 0);  // as after a damaged wallet
    sendTransaction("restored", "removeads");
    EXPECT_EQ(ZBCredits::getCredits("NoAds"), 100);
}

TEST_F(ZBShopTest, DeliversAPurchaseWhenAListenerThrows) {
    const Subscription broken = ZBNotification::listen(
        kNotificationDidBuy, [](auto&) { throw std::runtime_error("a failing listener"); });
    sendTransaction("purchased", "diamonds");
    expectEvents("delivered", "bought Diamonds finish diamonds ", false);
}

TEST_F(ZBShopTest, ShowsAnAlertWhenTheStoreIsUnavailable) {
    struct UnavailableStore : ZBWindowsPhoneIAP {
        bool canMakePurchases() const override { return false; }
    };
    ZBShop::stop();
    ZBShop::start(std::make_unique<UnavailableStore>());
    listProducts();
    ZBShop::buy(product("Diamonds"), Payment::kStore);
    expectEvents("refused", "not - ", false);
    EXPECT_EQ(answerAlert(), "Store purchases are currently not available, please try again later");
    Frame::advanceFor(91'000);
    expectEvents("no further events", "", false);
}

TEST_F(ZBShopTest, DesktopStoreDeliversWithoutCharging) {
    ZBShop::stop();
    ZBShop::start(std::make_unique<DesktopStore>());
    Frame::advanceFor(100);
    EXPECT_EQ(ZBShop::getLocalizedIAPPrice(*product("Diamonds")), "$0.99");

    ZBShop::buy(product("Diamonds"), Payment::kStore);
    EXPECT_EQ(answerAlert(1),
              "The price is $0.99, but this version of the game has no store. You won't be charged.");
    expectEvents("cancelled", "not Diamonds ", false);

    for (const char* name : {"Diamonds", "RemoveAds"}) {
        ZBShop::buy(product(name), Payment::kStore);
        EXPECT_EQ(Dialog::current()->title, "Buy this item?");
        answerAlert(2);
        EXPECT_EQ(product(name)->getPurchaseCount(), 1);
        EXPECT_FALSE(Dialog::isBusy());
    }
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 10);

    for (const int count : {1, 0}) {
        if (count == 0) product("RemoveAds")->resetPurchaseCount();  // then there is nothing to restore
        ZBShop::restore();
        EXPECT_TRUE(Dialog::isBusy());
        Frame::advanceFor(100);
        EXPECT_FALSE(Dialog::isBusy()) << count;
    }
    EXPECT_EQ(ZBCredits::getCredits("NoAds"), 100);
}

TEST_F(ZBShopTest, RestoresAllProductsWhenAListenerRestartsTheShop) {
    const auto start = [] {
        ZBShop::stop();
        ZBShop::start(std::make_unique<DesktopStore>());
    };
    start();
    ZBProducts::addNewProduct({.name = "Hat", .purchaseCredits = {{"Hats", 1}}, .productId = "hat"});
    for (const char* name : {"Hat", "RemoveAds"}) {
        ZBProducts::buyProduct(*product(name), Payment::kStore);
        ZBCredits::setCredits(product(name)->purchaseCredits[0].name, 0);
    }
    const Subscription restarts = ZBNotification::listen(kNotificationDidBuy, [&](auto&) { start(); });
    ZBShop::restore();
    Frame::advance();
    EXPECT_EQ(events, "bought Hat bought RemoveAds ");
}

struct Info {
    int life = 0;
};

TEST_F(ZBShopTest, SellsTheNextLevelOfAnUpgradable) {
    const UpgradableConfiguration<Info> life{
        .name = "Life",
        .levels = {{.info = {50}},
                   {.chargeCredits = {{"Diamonds", {{"Diamonds", 3}}}}, .info = {60}},
                   {.chargeCredits = {{"Free", {}}}, .info = {75}}}};
    ZBUpgradable upgradable(life), another(life);
    const Subscription upgraded = record(kZBUpgradableDidUpgradeNotification, "up");
    EXPECT_EQ(upgradable.getLevelInfo()->life, 50);
    EXPECT_FALSE(upgradable.canUpgradeWithCurrency("Diamonds"));
    ZBCredits::setCredits("Diamonds", 5);
    EXPECT_FALSE(upgradable.canUpgradeWithCurrency("Coins"));
    EXPECT_TRUE(upgradable.upgrade("Coins"));
    expectEvents("not sold for coins", "not Life ", false);
    EXPECT_TRUE(upgradable.canUpgradeWithCurrency("Diamonds"));
    EXPECT_TRUE(upgradable.upgrade("Diamonds"));
    EXPECT_EQ(events.find("bought Life"), 0);
    EXPECT_NE(events.find("up Life up Life"), std::string::npos);
    EXPECT_EQ(another.getLevelInfo()->life, 60);
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 2);
    EXPECT_TRUE(another.upgrade("Free"));
    EXPECT_EQ(upgradable.getLevel(), 3);
    EXPECT_FALSE(upgradable.upgrade("Free"));
    EXPECT_FALSE(upgradable.getNextLevelInfo());
    upgradable.resetLevel();
    EXPECT_EQ(another.getLevel(), 1);
}

TEST_F(ZBShopTest, UsesAllInfoAndAllChargeCreditsForEveryLevel) {
    const UpgradableConfiguration<Info> life{
        .name = "Life",
        .maxLevel = 9,
        .allInfo = [](int level) { return Info{10 * level}; },
        .allChargeCredits = [](int level, std::string_view currency) -> std::optional<CreditList> {
            return CreditList{{std::string(currency), level * 2.0}};
        }};
    const ZBUpgradable upgradable(life);
    EXPECT_EQ(upgradable.getNextLevelInfo()->life, 20);
    EXPECT_EQ(upgradable.getPriceForLevel(9, "Coins"), (CreditList{{"Coins", 18}}));
    EXPECT_EQ(upgradable.getPriceForLevel(10, "Coins"), std::nullopt);

    const UpgradableConfiguration<Info> bare{.name = "Bare", .maxLevel = 9};
    EXPECT_EQ(ZBUpgradable(bare).getLevelInfo()->life, 0);
}

}  // namespace
