#include <gtest/gtest.h>

#include <cmath>

#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

TEST(ZBCredits, KeepsAmountsAndAddsMissingStartingAmounts) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    ZBCredits::start({{"kCreditDiamonds", 2}});
    EXPECT_EQ(ZBCredits::getCredits("kCreditDiamonds"), 2);
    EXPECT_EQ(ZBCredits::getCredits("kCreditCoins"), 0);
    EXPECT_EQ(ZBCredits::addCredits("kCreditCoins"), 1);
    EXPECT_THROW(ZBCredits::addCredits("kCreditCoins", std::nan("")), std::invalid_argument);
    EXPECT_EQ(ZBCredits::removeCredits("kCreditDiamonds", 3), -1);
    ZBCredits::setCredits("kCreditStardust", 5e12);
    ZBCredits::setCredits("kCreditBomb", 9, Saving::kLater);
    ZBCredits::stop();

    ZBCredits::start({{"kCreditDiamonds", 2}, {"kCreditEnergy", 500}});
    EXPECT_EQ(ZBCredits::getCredits("kCreditDiamonds"), -1);
    EXPECT_EQ(ZBCredits::getCredits("kCreditEnergy"), 500);
    EXPECT_EQ(ZBCredits::getCredits("kCreditCoins"), 1);
    EXPECT_EQ(ZBCredits::getCredits("kCreditBomb"), 0);
    EXPECT_EQ(ZBCredits::getCredits("kCreditStardust"), 5e12);
    ZBCredits::setCredits("kCreditDiamonds", std::nullopt);
    EXPECT_EQ(ZBCredits::getCredits("kCreditDiamonds"), 0);
    ZBCredits::stop();

    ZBCredits::start({{"kCreditDiamonds", 2}});
    EXPECT_EQ(ZBCredits::getCredits("kCreditDiamonds"), 2)
        << "removed credits get their starting amount again";
    ZBCredits::stop();
}

TEST(ZBCredits, ReadsNumericTextsAndResetsInvalidAmounts) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    Files::writeAtomically(
        "ZBCreditsFile.json", Files::Folder::kDocuments,
        R"({"five":"5","odd":"5 or so","none":"nan","list":[],"stars":null,"energy":null})");
    ZBCredits::start({{"five", 1}, {"energy", 500}});
    EXPECT_EQ(ZBCredits::addCredits("energy"), 501) << "an invalid amount is reset";
    EXPECT_EQ(ZBCredits::addCredits("five"), 6);
    for (const char* name : {"odd", "none", "list", "stars"})
        EXPECT_EQ(ZBCredits::addCredits(name), 1) << name;
    ZBCredits::stop();
}

}  // namespace
