#include <gtest/gtest.h>

#include <fstream>

#include "support/TemporaryFolder.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/economy/ZBProductsDB.h"
#include "zblibrary/economy/ZBUpgradableItems.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

const std::vector<Product> kCatalogue{
    {.name = "RemoveAds",
     .purchaseCredits = {{"NoAds", 100}},
     .productId = "removeads",
     .limitRestore = true},
    {.name = "CoinPack",
     .purchaseCredits = {{"Coins", 300}},
     .extraCredits = {{"Bombs", 1}},
     .chargeCredits = CreditList{{"Diamonds", 1}},
     .consumable = true},
    {.name = "Blueprint", .chargeCredits = CreditList{{"Iron", 2}, {"Bone", 1}}},
    {.name = "Gift", .chargeCredits = CreditList{}, .consumable = true},
};

class ZBProductsTest : public testing::Test {
protected:
    ZBProductsTest() { start(); }
    ~ZBProductsTest() override { stop(); }
    void start() {
        ZBCredits::start({{"Diamonds", 1}});
        ZBProducts::start(kCatalogue);
    }
    void stop() {
        ZBProducts::stop();
        ZBCredits::stop();
    }
    static const Product& product(const char* name) { return *ZBProducts::getProduct(name); }

    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(ZBProductsTest, BuysSellsAndRefunds) {
    const Product& pack = product("CoinPack");
    EXPECT_TRUE(pack.canBuyProductWithCredits());
    ZBProducts::buyProduct(pack);
    EXPECT_FALSE(pack.canBuyProductWithCredits());
    ZBProducts::buyProduct(pack);  // doesn't check the balance
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), -1);
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 600);
    EXPECT_EQ(ZBCredits::getCredits("Bombs"), 2);

    ZBProducts::sellProduct(pack);
    ZBProducts::refundProduct(pack);
    EXPECT_EQ(ZBCredits::getCredits("Diamonds"), 1);
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 0);
    EXPECT_EQ(ZBCredits::getCredits("Bombs"), 1);

    stop();
    start();
    EXPECT_EQ(product("CoinPack").getPurchaseCount(), 2);
    product("CoinPack").resetPurchaseCount();
    EXPECT_EQ(product("CoinPack").getPurchaseCount(), 0);
    EXPECT_EQ(*ZBTableToFile::read("ZBProductsFile.json"),
              Json::parse(R"({"CoinPack":{"purchaseCount":0,"sellingCount":2}})"));
}

TEST_F(ZBProductsTest, RestoresStorePurchasesFromDamagedFiles) {
    ZBProducts::buyProduct(product("RemoveAds"), ZBProducts::Payment::kStore);
    for (const char* file : {"ZBCreditsFile.json", "ZBProductsFile.json"})
        std::ofstream(documents.path() / file) << "{";
    stop();
    start();
    EXPECT_EQ(ZBCredits::getCredits("NoAds"), 100);
    EXPECT_EQ(product("RemoveAds").getPurchaseCount(), 1);
}

TEST_F(ZBProductsTest, FindsProductsAndKnowsWhichAreOwned) {
    const Product& ads = *ZBProducts::getProductForId("removeads");
    EXPECT_EQ(&ads, &product("RemoveAds"));
    EXPECT_FALSE(ads.hasEnoughChargedCredits());  // not sold for credits
    ZBProducts::buyProduct(ads, ZBProducts::Payment::kStore);
    EXPECT_TRUE(ads.alreadyBoughtProduct());
    ZBCredits::setCredits("NoAds", 0);
    EXPECT_FALSE(ads.alreadyBoughtProduct());  // depends on the credits, not on the purchase count

    ZBCredits::setCredits("Iron", 2);
    EXPECT_FALSE(product("Blueprint").canBuyProductWithCredits());
    ZBCredits::setCredits("Bone", 1);
    EXPECT_TRUE(product("Blueprint").canBuyProductWithCredits());
    ZBProducts::buyProduct(product("Blueprint"));
    EXPECT_TRUE(product("Blueprint").alreadyBoughtProduct());
    EXPECT_TRUE(product("Gift").canBuyProductWithCredits());

    EXPECT_EQ(ZBProducts::getIAPProductsList(), std::vector<std::string>{"removeads"});
    EXPECT_EQ(ZBProducts::getProduct("unknown"), nullptr);
    EXPECT_EQ(ZBProducts::getProductForId(""), nullptr);
    EXPECT_TRUE(ZBProducts::hasNonConsumableIAP());
    EXPECT_EQ(product("Blueprint").quantityChargeCredit("Iron"), 2);
    EXPECT_EQ(product("Gift").quantityChargeCredit("Iron"), std::nullopt);
}

TEST_F(ZBProductsTest, StoresTheCatalogueInTheDatabase) {
    const TemporaryFolder resources{Files::Folder::kResources};
    std::filesystem::create_directories(resources.path() / "assets/Database");
    const std::string command = "sqlite3 " + (resources.path() / "assets/Database/data.db").string() +
                                " 'CREATE TABLE equip (id INTEGER PRIMARY KEY)'";
    ASSERT_EQ(std::system(command.c_str()), 0);
    for (int run = 0; run < 2; ++run) {
        ZBProducts::stop();
        ZBProductsDB::start();
        if (run == 0) ZBProductsDB::createDB(kCatalogue);
        ZBProductsDB::createDB({kCatalogue[0]});  // this product already has a row
        EXPECT_TRUE(product("RemoveAds").limitRestore) << "the table has no column for it";
        ZBProducts::buyProduct(product("CoinPack"));
        ZBProducts::buyProduct({.name = "Upgrade", .consumable = true});  // this product has no row
    }
    EXPECT_EQ(product("CoinPack").getPurchaseCount(), 2);
    EXPECT_EQ(Product{.name = "Upgrade"}.getPurchaseCount(), 2);
    EXPECT_EQ(product("CoinPack").purchaseCredits, kCatalogue[1].purchaseCredits);
    EXPECT_TRUE(product("Gift").canBuyProductWithCredits());
    EXPECT_FALSE(product("RemoveAds").productIsCreditPurchaseable());
    EXPECT_FALSE(product("Blueprint").alreadyBoughtProduct());
    ZBDB::run("UPDATE product SET chargeCredits = 'invalid' WHERE name = 'CoinPack'");
    ZBProductsDB::createDB(kCatalogue);
    EXPECT_EQ(product("CoinPack").getPurchaseCount(), 2)
        << "the count is read even if the rest of the row is invalid";
    const auto rows = ZBDB::select("SELECT count(*) AS rows FROM product",
                                   [](const ZBDB::Row& row) { return row.integer("rows"); });
    EXPECT_EQ(rows.front(), static_cast<int>(kCatalogue.size()));
    ZBDB::close();
}

TEST_F(ZBProductsTest, ReturnsTheHighestBoughtLevelOfAnItem) {
    const UpgradableItem<int> sword{
        .name = "Sword", .levels = {{"Gift", 5}, {"Blueprint", 7}, {"RemoveAds", 9}, {"none", 12}}};
    EXPECT_EQ(ZBUpgradableItems::getItem(sword).info, 5);
    ZBProducts::buyProduct(product("RemoveAds"));
    const auto item = ZBUpgradableItems::getItem(sword);
    EXPECT_EQ(item.currentLevel, 3);
    EXPECT_EQ(item.maxLevel, 4);
    EXPECT_EQ(item.info, 9);
}

}  // namespace
