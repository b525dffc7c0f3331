#include <fmt/format.h>
#include <gtest/gtest.h>

#include "platform/Device.h"
#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/economy/ZBPromo.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/ZBShopTransaction.h"
#include "zblibrary/economy/stores/StoreAdapterFactory.h"
#include "zblibrary/economy/stores/ZBAmazonIAP.h"
#include "zblibrary/economy/stores/ZBGoogleIAPv3.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

using enum Transaction::State;

const std::vector<OnlineProduct> kList{
    {.productIdentifier = "coins", .priceAmountMicros = 990'000, .priceCurrencyCode = "EUR"},
    {.productIdentifier = "removeads"}};

// The calls that the fake plug-ins have received, and their callbacks.
struct Phone {
    std::string calls;
    Callback<void(const AmazonStorePlugin::Purchase&)> onPurchase;
    StoreAdapter::TransactionListener onTransaction;
    StoreAdapter::ProductsListener onList;
    bool isBroken = false, isAvailable = true;

    void record(const std::string& call) {
        if (isBroken) throw std::runtime_error("the plug-in fails");
        calls += call;
    }
};

struct FakeAmazonPlugin : AmazonStorePlugin {
    explicit FakeAmazonPlugin(Phone& itsPhone) : phone(itsPhone) {}
    void init(Callback<void(const Purchase&)> onPurchase) override { phone.onPurchase = onPurchase; }
    void loadItems(const std::vector<std::string>&, StoreAdapter::ProductsListener onItems) override {
        phone.onList = onItems;
        phone.record("");
    }
    void purchase(const std::string& id) override { phone.record("buy " + id + " "); }
    void restore() override { phone.record("restore "); }
    void finish(const std::string& token) override { phone.record("finish " + token + " "); }
    Phone& phone;
};

struct FakeGoogleBilling : StoreAdapter {
    explicit FakeGoogleBilling(Phone& itsPhone) : phone(itsPhone) {}
    bool canMakePurchases() const override { return phone.isAvailable; }
    void init(TransactionListener listener) override {
        if (phone.isBroken) throw std::runtime_error("no billing");
        phone.onTransaction = listener;
    }
    void loadProducts(const std::vector<std::string>&, ProductsListener listener) override {
        phone.onList = listener;
    }
    void purchase(const std::string& id) override { phone.calls += "buy " + id + " "; }
    void restore(Callback<void()>) override { phone.calls += "restore "; }
    void finishTransaction(const Transaction& transaction) override {
        phone.calls += "finish " + transaction.productIdentifier + " ";
    }
    bool consumePurchase(const std::string& id) override {
        phone.calls += "consume " + id + " ";
        return true;
    }
    Phone& phone;
};

class PhoneStores : public testing::Test {
protected:
    PhoneStores() {
        Screen::setPixelSize({1136, 640});
        start();
        deviceInfo.system = "android";
        NativePlugin<AmazonStorePlugin>::provide(kAmazonStorePlugin,
                                                 std::make_shared<FakeAmazonPlugin>(phone));
        NativePlugin<StoreAdapter>::provide(kGoogleBillingPlugin, std::make_shared<FakeGoogleBilling>(phone));
    }
    ~PhoneStores() override {
        stop();
        NativePlugin<AmazonStorePlugin>::withdraw(kAmazonStorePlugin);
        NativePlugin<StoreAdapter>::withdraw(kGoogleBillingPlugin);
        deviceInfo = {};
    }
    static void start() {
        ZBCredits::start({});
        ZBProducts::start(
            {{.name = "Coins", .purchaseCredits = {{"Coins", 300}}, .productId = "coins", .consumable = true},
             {.name = "RemoveAds", .purchaseCredits = {{"NoAds", 100}}, .productId = "removeads"}});
    }
    static void stop() {
        ZBShop::stop();
        ZBProducts::stop();
        ZBCredits::stop();
        ZBTableToFile::stop();
    }
    void open(ZBStore store) {
        ZBShop::start(createStoreAdapter(store), {.store = store});
        phone.onList(kList);
    }
    static void buy(const char* name) { ZBShop::buy(ZBProducts::getProduct(name), ZBShop::Payment::kStore); }
    static std::string closeAlert() {
        const std::string title = Dialog::current() ? Dialog::current()->title : "";
        Dialog::answer(1);
        Frame::advance();
        return title;
    }
    std::string takeCalls() { return std::exchange(phone.calls, ""); }
    // Google's purchases have no token, so only the saved orders show what was paid.
    void payTwiceThroughGoogle() {
        phone.onList({{.productIdentifier = "pack"}});
        for (const char* order : {"first", "second"}) {
            ZBCredits::setCredits("Coins", 0);
            buy("Pack");  // Google never responds
            Frame::advanceFor(kStoreTimeout + 100);
            buy("Pack");
            for (const auto state : {kPurchased, kRestored}) {
                phone.onTransaction({state, "pack"});
                EXPECT_EQ(ZBCredits::getCredits("Coins"), 500) << order;
            }
        }
        ZBCredits::setCredits("Coins", 0);
        phone.isAvailable = false;
        buy("Pack");
        phone.isAvailable = true;
        EXPECT_EQ(closeAlert(), "Store Alert");
        phone.onTransaction({kPurchased, "pack"});
        EXPECT_EQ(ZBCredits::getCredits("Coins"), 0) << "the old purchase is reported again";
        buy("Pack");
        phone.onTransaction({kRestored, "pack"});
        EXPECT_EQ(ZBCredits::getCredits("Coins"), 0) << "ordered, but never paid";
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    Phone phone;
};

TEST_F(PhoneStores, SellThroughAmazon) {
    open(ZBStore::kAmazon);
    const struct {
        const char* status;
        double coins;
        const char* finished;
    } cases[] = {{"SUCCESSFUL", 300, "finish SUCCESSFUL "},
                 {"FAILED", 300, ""},
                 {"ALREADY_ENTITLED", 600, "finish ALREADY_ENTITLED "}};
    for (const auto& [status, coins, finished] : cases) {
        buy("Coins");
        EXPECT_EQ(takeCalls(), "buy coins ");
        phone.onPurchase({.prodId = "coins", .status = status, .purchaseToken = status});
        EXPECT_EQ(ZBCredits::getCredits("Coins"), coins) << status;
        EXPECT_EQ(takeCalls(), finished);
        EXPECT_FALSE(Dialog::isBusy()) << status;
    }
    ZBShop::restore();
    EXPECT_EQ(takeCalls(), "restore ");
    for (int i = 0; i < 2; ++i)
        phone.onPurchase({.prodId = "removeads", .status = "ALREADY_ENTITLED", .purchaseToken = "ads"});
    EXPECT_EQ(ZBCredits::getCredits("NoAds"), 100);
}

// A store reports a purchase again until it is finished, and it is only finished after saving.
TEST_F(PhoneStores, DeliverEachPaymentOnceWhenWritingFails) {
    double coins = 0;
    // First, writing fails only for one file, and then for all.
    for (const char* blockedFile : {"ZBProductsFile.json-new", "ZBUnfinished.json-new"}) {
        const AmazonStorePlugin::Purchase paid{"coins", "SUCCESSFUL", blockedFile};
        coins += 300;
        open(ZBStore::kAmazon);
        std::filesystem::create_directory(documents.path() / blockedFile);
        for (int i = 0; i < 2; ++i) phone.onPurchase(paid);
        EXPECT_EQ(ZBCredits::getCredits("Coins"), coins) << blockedFile;
        EXPECT_EQ(takeCalls(), "") << blockedFile;
        stop();
        std::filesystem::remove(documents.path() / blockedFile);
        start();
        open(ZBStore::kAmazon);
        for (int i = 0; i < 2; ++i) phone.onPurchase(paid);
        EXPECT_EQ(ZBCredits::getCredits("Coins"), coins) << blockedFile;
        EXPECT_EQ(takeCalls(), fmt::format("finish {0} finish {0} ", blockedFile));
        EXPECT_EQ(closeAlert(), "Progress can't be saved");
    }
}

TEST_F(PhoneStores, DeliverALimitedPackOnceForEachPayment) {
    ZBProducts::addNewProduct({.name = "Pack",
                               .purchaseCredits = {{"Coins", 500}},
                               .chargeCredits = CreditList{},
                               .productId = "pack",
                               .limitRestore = true});
    open(ZBStore::kAmazon);
    ZBShop::buy(ZBProducts::getProduct("Pack"), ZBShop::Payment::kCredits);
    ZBCredits::setCredits("Coins", 0);
    for (const auto& [purchase, coins] : {std::pair{"first", 500}, {"first", 500}, {"second", 1000}}) {
        phone.onPurchase({.prodId = "pack", .status = "SUCCESSFUL", .purchaseToken = purchase});
        EXPECT_EQ(ZBCredits::getCredits("Coins"), coins) << purchase;
    }
    open(ZBStore::kGoogle);
    payTwiceThroughGoogle();
}

TEST_F(PhoneStores, DeliverAOneTimePromotionOnceForEachOrder) {
    const LocalServer server({LocalServer::okResponse(R"({"InitPromotion": {"alertText": "Coins!", "product":
        {"name": "Pack", "purchaseCredits": [{"name": "Coins", "quantity": 500}], "productId": "pack"}}})")});
    open(ZBStore::kGoogle);
    ZBPromo::start(server.url());
    ASSERT_TRUE(LocalServer::waitUntil([] { return Dialog::current(); }));
    Dialog::answer(1);
    payTwiceThroughGoogle();
    ZBPromo::stop();
}

// A promotion may change a product after its order, and may be missing at the delivery after a restart.
TEST_F(PhoneStores, DeliverTheOrderedProductWhenPromotionsChange) {
    const LocalServer server(
        {LocalServer::okResponse(R"({"InitPromotion": {"alertText": "Three times the coins!",
        "product": {"name": "Coins", "purchaseCredits": [{"name": "Coins", "quantity": 900}],
                    "productId": "coins", "consumable": true}}})")});
    const auto pay = [this](const char* purchase) {
        phone.onPurchase({.prodId = "coins", .status = "SUCCESSFUL", .purchaseToken = purchase});
        return ZBCredits::getCredits("Coins");
    };
    open(ZBStore::kAmazon);
    buy("Coins");
    ZBPromo::start(server.url());
    ASSERT_TRUE(LocalServer::waitUntil([] { return Dialog::current(); }));
    EXPECT_EQ(pay("usual"), 300);
    Dialog::answer(2);
    Frame::advance();
    buy("Coins");  // the same offer, bought in the shop
    EXPECT_EQ(takeCalls(), "buy coins finish usual buy coins buy coins ");
    ZBPromo::stop();

    const auto startAgain = [this] {
        stop();
        start();
        open(ZBStore::kAmazon);
    };
    startAgain();
    buy("Coins");  // this purchase fails
    phone.onPurchase({.prodId = "coins", .status = "FAILED"});
    EXPECT_EQ(pay("first"), 1200);
    startAgain();
    EXPECT_EQ(pay("first"), 1200);
    EXPECT_EQ(pay("second"), 2100);
    EXPECT_EQ(pay("from elsewhere"), 2400) << "no order is open, so the game's own product counts";
    ZBTableToFile::write({{"acceptedOffers", {{"coins", "damaged"}}}}, "ZBProductsFile.json");
    startAgain();
    EXPECT_EQ(pay("usual again"), 2700);
}

TEST_F(PhoneStores, SellThroughGoogle) {
    open(ZBStore::kGoogle);
    const OnlineProduct& listed = ZBShopTransaction::getOnlineProductsList()->at("coins");
    EXPECT_EQ(listed.priceAmountMicros, 990'000);
    EXPECT_EQ(listed.priceCurrencyCode, "EUR");

    buy("Coins");
    phone.onTransaction({kPurchased, "coins"});
    EXPECT_EQ(takeCalls(), "buy coins consume coins finish coins ");
    EXPECT_TRUE(Dialog::isBusy());
    phone.onTransaction({kConsumed, "coins"});
    EXPECT_FALSE(Dialog::isBusy());

    for (const auto& [error, title] : {std::pair{7, "You already own this item!"}, {-1005, ""}}) {
        buy("RemoveAds");
        phone.onTransaction({.state = kFailed, .productIdentifier = "removeads", .errorType = error});
        EXPECT_EQ(closeAlert(), title);
        EXPECT_FALSE(Dialog::isBusy()) << error;
    }
    ZBShop::restore();
    phone.onTransaction({kRestored, "removeads"});
    EXPECT_EQ(ZBCredits::getCredits("NoAds"), 100);
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 300);
}

TEST_F(PhoneStores, SendGoogleOnePurchaseAtATime) {
    open(ZBStore::kGoogle);
    buy("RemoveAds");
    buy("Coins");
    Frame::advance();
    EXPECT_EQ(takeCalls(), "buy removeads ");
    EXPECT_FALSE(Dialog::isBusy());
    phone.onTransaction({kPurchased, "removeads"});
    EXPECT_EQ(ZBCredits::getCredits("NoAds"), 100);

    takeCalls();
    buy("Coins");  // Google never responds
    Frame::advanceFor(kStoreTimeout + 100);
    buy("Coins");
    EXPECT_EQ(takeCalls(), "buy coins buy coins ");
}

TEST_F(PhoneStores, UseTheFallbackStoreWhenGoogleBillingFailsToStart) {
    struct FallbackStore : FakeGoogleBilling {
        using FakeGoogleBilling::FakeGoogleBilling;
        void init(TransactionListener listener) override { phone.onTransaction = listener; }
        void purchase(const std::string& id) override { phone.calls += "own " + id + " "; }
    };
    NativePlugin<StoreAdapter>::provide(kStorePlugin, std::make_shared<FallbackStore>(phone));
    phone.isBroken = true;
    open(ZBStore::kGoogle);
    buy("Coins");
    phone.onTransaction({kPurchased, "coins"});
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 300);
    EXPECT_EQ(takeCalls(), "own coins consume coins finish coins ");
    NativePlugin<StoreAdapter>::withdraw(kStorePlugin);
}

TEST_F(PhoneStores, ShowAnErrorAtOnceWithoutTheNativePlugin) {
    NativePlugin<AmazonStorePlugin>::withdraw(kAmazonStorePlugin);
    ZBShop::start(createStoreAdapter(ZBStore::kAmazon), {.store = ZBStore::kAmazon});
    buy("Coins");
    Frame::advanceFor(100);
    EXPECT_EQ(closeAlert(), "Error");
    EXPECT_FALSE(Dialog::isBusy());
    ZBShop::restore();
    EXPECT_EQ(closeAlert(), "Store Alert");
}

TEST_F(PhoneStores, ShowAnErrorAtOnceWhenTheNativePluginThrows) {
    phone.isBroken = true;
    ZBShop::start(createStoreAdapter(ZBStore::kAmazon), {.store = ZBStore::kAmazon});
    buy("Coins");
    EXPECT_EQ(closeAlert(), "Error");
    EXPECT_FALSE(Dialog::isBusy());
    phone.onList(kList);
    buy("Coins");
    EXPECT_FALSE(Dialog::isBusy());
    ZBShop::restore();
    EXPECT_FALSE(Dialog::isBusy());
}

}  // namespace
