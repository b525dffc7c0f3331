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
    void setEnergy(int energy) {
        ZBCredits::setCredits(kCreditEnergy, maximum);
        EnergyManager::checkEnergy();  // starts a new refill period, because the energy is full
        ZBCredits::setCredits(kCreditEnergy, energy);
    }
    // The values of a new player.
    const int maximum = EnergyManager::energyInfo().energyMaxAmount;
    const double period = EnergyManager::energyInfo().recoverTime;
};

TEST_F(EnergyManagerTest, RefillsWithTime) {
    const struct {
        const char* what;
        int missing;  // energy below the maximum
        double absence;
        int expectedMissing;
        double timeToUpdate;
    } cases[] = {
        {"less than one period", 4, period - 1, 4, 1},
        {"whole periods", 4, 3.3 * period, 1, period},
        {"up to the maximum", 3, 3.3 * period, 0, period},
        {"years", 100, 20 * kYear, 0, period},
        {"above the maximum", -50, 3 * period, -50, period},
        {"clock set back: keeps the energy and restarts the period", 4, -kYear, 4, period},
    };
    for (const auto& c : cases) {
        setEnergy(maximum - c.missing);
        now += c.absence;
        EnergyManager::checkEnergy();
        EXPECT_EQ(EnergyManager::getEnergy(), maximum - c.expectedMissing) << c.what;
        EXPECT_EQ(EnergyManager::energyInfo().timeToUpdate, c.timeToUpdate) << c.what;
    }
}

TEST_F(EnergyManagerTest, RefillsWhileTheGameIsClosed) {
    setEnergy(maximum - 10);
    EnergyManager::checkEnergy();
    now += 4 * period;
    restart();
    EnergyManager::checkEnergy();
    EXPECT_EQ(EnergyManager::getEnergy(), maximum - 6);
    restart();
    EnergyManager::checkEnergy();
    EXPECT_EQ(EnergyManager::getEnergy(), maximum - 6) << "paid twice";
}

// While the energy is full, each check starts a new refill period, but doesn't save it to disk at once.
TEST_F(EnergyManagerTest, TimeWithFullEnergyDoesNotCountAfterARestart) {
    setEnergy(maximum);
    now += 100 * period;
    EnergyManager::checkEnergy();
    EnergyManager::useEnergy(20);
    restart();
    EnergyManager::checkEnergy();
    EXPECT_EQ(EnergyManager::getEnergy(), maximum - 20);
}

TEST_F(EnergyManagerTest, ActionsAreFreeWhileEnergyUseIsDisabled) {
    setEnergy(50);
    int notifications = 0;
    const auto checks = ZBNotification::listen(kEnergyManagerNotification, [&](auto&) { ++notifications; });
    EnergyManager::setEnergyUseEnabled(false);
    EnergyManager::useEnergy(5);
    EXPECT_EQ(EnergyManager::getEnergy(), 50);
    EXPECT_EQ(notifications, 1);
    EnergyManager::setEnergyUseEnabled(true);
    EnergyManager::useEnergy(5);
    EXPECT_EQ(EnergyManager::getEnergy(), 45);
}

TEST_F(EnergyManagerTest, ReturnsTheTimeToFullEnergy) {
    const struct {
        int energy;
        double seconds;
    } cases[] = {{maximum - 3, 3 * period}, {maximum, 0}, {maximum + 1, INFINITY}};
    for (const auto& c : cases) {
        setEnergy(c.energy);
        EXPECT_EQ(EnergyManager::timeToFullEnergy(), c.seconds) << c.energy;
    }
}

TEST_F(EnergyManagerTest, AppliesAnUpgradeAtOnce) {
    setEnergy(maximum);
    ZBProducts::buyProduct({.name = std::string(kUpgradableEnergyAmount), .consumable = true});
    std::vector<EnergyNotificationInfo> notifications;
    const auto listening = ZBNotification::listen(kEnergyManagerNotification,
                                                  [&](auto& energy) { notifications.push_back(energy); });
    EnergyManager::useEnergy();
    ASSERT_EQ(notifications.size(), 1u);
    EXPECT_EQ(notifications[0].energyAmount, maximum - 1);
    EXPECT_GT(notifications[0].energyMaxAmount, maximum);
    EXPECT_FALSE(notifications[0].isMaxed);
}

}  // namespace
