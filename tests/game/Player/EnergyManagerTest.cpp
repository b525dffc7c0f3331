#include <cmath>
#include <vector>

#include "game/Configs/Credits.h"
#include "game/Configs/UpgradableConfig.h"
#include "game/Player/EnergyManager.h"
#include "support/GameServicesTest.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

constexpr double kYear = 365.25 * 24 * 3600;

class EnergyManagerTest : public GameServicesTest {
protected:
    void have(int energy) {
        ZBCredits::setCredits(kCreditEnergy, maximum);
        EnergyManager::checkEnergy();  // a period begins
        ZBCredits::setCredits(kCreditEnergy, energy);
    }
    // A new player's.
    const int maximum = EnergyManager::energyInfo().energyMaxAmount;
    const double period = EnergyManager::energyInfo().recoverTime;
};

TEST_F(EnergyManagerTest, ComesBackWithTime) {
    const struct {
        const char* what;
        int energy;  // below the maximum
        double absence;
        int expected;  // below the maximum
        double timeToUpdate;
    } cases[] = {
        {"not yet", 4, period - 1, 4, 1},
        {"whole periods", 4, 3.3 * period, 1, period},
        {"no more than it holds", 3, 3.3 * period, 0, period},
        {"years", 100, 20 * kYear, 0, period},
        {"more than full", -50, 3 * period, -50, period},
        {"a clock set back takes nothing and starts anew", 4, -kYear, 4, period},
    };
    for (const auto& c : cases) {
        have(maximum - c.energy);
        now += c.absence;
        EnergyManager::checkEnergy();
        EXPECT_EQ(EnergyManager::getEnergy(), maximum - c.expected) << c.what;
        EXPECT_EQ(EnergyManager::energyInfo().timeToUpdate, c.timeToUpdate) << c.what;
    }
}

TEST_F(EnergyManagerTest, ComesBackWhileTheGameIsClosed) {
    have(maximum - 10);
    EnergyManager::checkEnergy();
    now += 4 * period;
    restart();
    EnergyManager::checkEnergy();
    EXPECT_EQ(EnergyManager::getEnergy(), maximum - 6);
    restart();
    EnergyManager::checkEnergy();
    EXPECT_EQ(EnergyManager::getEnergy(), maximum - 6) << "paid twice";
}

// The time at the full bar is written only now and then.
TEST_F(EnergyManagerTest, PaysNoTimeAtTheFullBarAfterAKill) {
    have(maximum);
    now += 100 * period;
    EnergyManager::checkEnergy();
    EnergyManager::useEnergy(20);
    restart();
    EnergyManager::checkEnergy();
    EXPECT_EQ(EnergyManager::getEnergy(), maximum - 20);
}

TEST_F(EnergyManagerTest, CostsNothingWhileItsUseIsOff) {
    have(50);
    int told = 0;
    const auto checks = ZBNotification::listen(kEnergyManagerNotification, [&](auto&) { ++told; });
    EnergyManager::setEnergyUseEnabled(false);
    EnergyManager::useEnergy(5);
    EXPECT_EQ(EnergyManager::getEnergy(), 50);
    EXPECT_EQ(told, 1);
    EnergyManager::setEnergyUseEnabled(true);
    EnergyManager::useEnergy(5);
    EXPECT_EQ(EnergyManager::getEnergy(), 45);
}

TEST_F(EnergyManagerTest, TellsWhenItWillBeFull) {
    const struct {
        int energy;
        double seconds;
    } cases[] = {{maximum - 3, 3 * period}, {maximum, 0}, {maximum + 1, INFINITY}};
    for (const auto& c : cases) {
        have(c.energy);
        EXPECT_EQ(EnergyManager::timeToFullEnergy(), c.seconds) << c.energy;
    }
}

TEST_F(EnergyManagerTest, FollowsAnUpgradeAtOnce) {
    have(maximum);
    ZBProducts::buyProduct({.name = std::string(kUpgradableEnergyAmount), .consumable = true});
    std::vector<EnergyNotificationInfo> told;
    const auto listening =
        ZBNotification::listen(kEnergyManagerNotification, [&](auto& energy) { told.push_back(energy); });
    EnergyManager::useEnergy();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].energyAmount, maximum - 1);
    EXPECT_GT(told[0].energyMaxAmount, maximum);
    EXPECT_FALSE(told[0].isMaxed);
}

}  // namespace
