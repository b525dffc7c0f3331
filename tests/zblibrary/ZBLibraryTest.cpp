#include <gtest/gtest.h>

#include "platform/Application.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/ZBLibrary.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {

TEST(ZBLibrary, StartsOnAnEmptyFolderAndAgainOnItsOwn) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    int setups = 0;
    const auto start = [&] {
        ZBLibrary::start({.settings = {{"firstPlay", true}},
                          .credits = {{"Coins", 3}},
                          .version = {.version = 2, .initialSetup = {[&] { return ++setups; }}},
                          .products = {{.name = "Pick", .chargeCredits = CreditList{{"Coins", 2}}}}});
    };
    start();
    ZBSettings::write("firstPlay", false, Saving::kLater);
    ZBProducts::buyProduct(*ZBProducts::getProduct("Pick"));
    Application::post(Application::Event::kExit);
    ZBLibrary::stop();

    start();
    EXPECT_EQ(setups, 1);
    EXPECT_FALSE(ZBSettings::read<bool>("firstPlay"));
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 1);
    EXPECT_TRUE(ZBProducts::getProduct("Pick")->alreadyBoughtProduct());
    ZBLibrary::stop();
}

}  // namespace
