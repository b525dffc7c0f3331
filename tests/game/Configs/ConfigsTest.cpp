#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <set>

#include "game/Configs/BlocksConfig.h"
#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/Collectibles.h"
#include "game/Configs/CreditsConfig.h"
#include "game/Configs/LevelsConfig.h"
#include "game/Configs/LibraryConfig.h"
#include "game/Configs/ProductsConfig.h"
#include "game/Configs/UpgradableConfig.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/storage/ZBDB.h"

namespace {

class Configs : public testing::Test {
protected:
    Configs() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        ZBLibrary::start(libraryConfig());
    }
    ~Configs() override { ZBLibrary::stop(); }

    static void pay(const Product& product) {
        for (const CreditEntry& price : *product.chargeCredits)
            ZBCredits::setCredits(price.name, price.quantity);
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(Configs, BlueprintsCanBeForgedAgainAfterAReset) {
    const auto names = ZBDB::select("SELECT product FROM blueprint",
                                    [](const ZBDB::Row& row) { return row.text("product"); });
    ASSERT_FALSE(names.empty());
    for (const std::string& name : names) {
        const Product* product = ZBProducts::getProduct(name);
        ASSERT_TRUE(product) << name;
        EXPECT_FALSE(product->canBuyProductWithCredits()) << name << " costs nothing";
        pay(*product);
        EXPECT_TRUE(product->canBuyProductWithCredits()) << name;
        ZBProducts::buyProduct(*product);
        EXPECT_TRUE(product->alreadyBoughtProduct()) << name;
    }
    // Simulates a game reset: it restores the starting credits, but keeps the purchase counts.
    for (const auto& [credit, amount] : startingCredits()) ZBCredits::setCredits(credit, amount);
    for (const std::string& name : names) {
        const Product& product = *ZBProducts::getProduct(name);
        pay(product);
        EXPECT_TRUE(product.canBuyProductWithCredits()) << name;
    }
}

TEST_F(Configs, FreeEnergyOffersAreLimited) {
    const struct {
        const char* product;
        int times;
    } offers[] = {{"kProductIncentivizedOfferEnergyPack", 3}, {"kProductFacebookShareEnergyPack", 1}};
    for (const auto& offer : offers) {
        const Product& product = *ZBProducts::getProduct(offer.product);
        int times = 0;
        for (; product.canBuyProductWithCredits() && times < 10; ++times) ZBProducts::buyProduct(product);
        EXPECT_EQ(times, offer.times) << offer.product;
    }
}

// Map authors can only use blocks that are in this tileset.
TEST_F(Configs, TilesetOfTheMapEditorContainsEveryBlock) {
    const std::string file = std::string(kSourceFolder) + "/assets/DigSites/Blocks.json";
    std::map<int, std::string> tiles;
    const Json tileset = Json::parse(std::ifstream(file));
    for (const Json& tile : tileset.at("tiles")) tiles[tile.at("id").get<int>() + 1] = tile.at("type");
    for (const auto& [type, block] : allBlocks())
        EXPECT_EQ(tiles[type], std::string(block.imageName) + (block.isEnemy() ? "_idle" : ""))
            << "tile " << type - 1 << " of " << file;
}

// A misspelled credit would be a price that can't be paid, or a reward that the player never sees.
TEST_F(Configs, ProductsUseOnlyKnownCredits) {
    for (const Product& product : productCatalogue()) {
        CreditList credits = product.purchaseCredits;
        if (product.chargeCredits) std::ranges::copy(*product.chargeCredits, std::back_inserter(credits));
        for (const CreditEntry& credit : credits) {
            EXPECT_TRUE(startingCredits().contains(credit.name) || credit.name == kHurryCredit)
                << product.name << ": " << credit.name;
        }
    }
}

TEST_F(Configs, EveryConfiguredImageExists) {
    std::map<std::string, std::set<std::string>> frames;
    const auto exists = [&](const std::string& sheet, std::string_view frame) {
        if (!frames.contains(sheet)) {
            const auto text = Files::read(sheet + ".json", Files::Folder::kResources);
            if (!text) return false;
            const Json json = Json::parse(*text);
            for (const Json& entry : json.at("frames")) frames[sheet].insert(entry.at("name"));
        }
        return frames[sheet].contains(std::string(frame));
    };
    const auto expect = [&](const std::string& sheet, std::string_view frame) {
        EXPECT_TRUE(exists(sheet, frame)) << sheet << ": " << frame;
    };

    ZBDB::forEach("SELECT image_name FROM equip", {}, [&](const ZBDB::Row& row) {
        expect("assets/General/Tools-sheet", row.text("image_name"));
    });
    ZBDB::forEach("SELECT image_name FROM relic", {}, [&](const ZBDB::Row& row) {
        expect("assets/General/Relics-sheet", row.text("image_name"));
    });
    for (const Product& product : productCatalogue()) {
        if (!product.unitName.empty()) expect("assets/ScreenWorkshop/Shop-sheet", product.imageName);
    }
    for (const CollectibleInfo& info : kCollectibles)
        expect("assets/ScreenGame2/Game2Sprite-sheet", info.imageName);
    for (const auto& [type, block] : allBlocks())
        for (const char* pose : block.isEnemy() ? std::vector{"_idle", "_attack"} : std::vector{""})
            expect("assets/ScreenGame2/GameTile2-sheet", std::string(block.imageName) + pose);
    for (const auto& [content, reward] : chestRewards())
        expect(reward.imageSheet.substr(0, reward.imageSheet.size() - 4), reward.imageName);
    for (const auto& level : balloonUpgradable().levels)
        expect("assets/General/Balloon-sheet", level.info.imageName);
    for (auto name : {kUpgradableLife, kUpgradableEnergyAmount, kUpgradableEnergyTime}) {
        expect("assets/ScreenWorkshop/Upgrades-sheet", diamondUpgradable(name).levels[0].info.imageName);
    }
}

TEST_F(Configs, UpgradeDescriptionsContainTheNextAndTheCurrentValue) {
    const auto& levels = diamondUpgradable(kUpgradableLife).levels;
    EXPECT_EQ(levels[0].info.description,
              fmt::format("Increase to {}.\nCurrent: {}", levels[1].info.value, levels[0].info.value));
    EXPECT_EQ(levels[4].info.description, fmt::format("Maxed out!\nCurrent: {}", levels[4].info.value));
    EXPECT_EQ(levels[0].info.value, startingCredits().at("kCreditLife"));
}

TEST_F(Configs, LevelsBeyondTheTableGetItsLastReward) {
    EXPECT_EQ(levelReward(39), (CreditEntry{"kCreditDiamonds", 1}));
    EXPECT_EQ(levelReward(40), (CreditEntry{"kCreditCoins", 50}));
    EXPECT_EQ(levelReward(100), levelReward(40));
}

}  // namespace
