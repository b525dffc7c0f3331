/*
 * Sets up credits, lives and forge clocks and compares the reminders that follow from them as one
 * text. The helper scheduled() emits the suspend event and only then reads the list, so each call
 * shows the state prepared just before it. The other tests send the start and resume events to see
 * the badge cleared, and check that a finished last blueprint is no longer reported once the game
 * is over.
 */
#include <algorithm>

#include "game/Configs/Credits.h"
#include "game/Configs/SettingKeys.h"
#include "game/Forge/BlueprintCompletedManager.h"
#include "game/LocalNotifications.h"
#include "game/Player/DBInfoManager.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/LifeManager.h"
#include "platform/Application.h"
#include "support/GameServicesTest.h"
#include "zblibrary/device/Reminders.h"
#include "zblibrary/device/ZBLocalNotifications.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

class LocalNotifications : public GameServicesTest {
protected:
    // Returns the scheduled reminders, sorted by time.
    std::string scheduled() const {
        Application::emit(Application::Event::kSuspend);
        std::vector<Reminder> reminders = Reminders::scheduled();
        std::ranges::sort(reminders, {}, &Reminder::time);
        std::string text;
        for (const Reminder& reminder : reminders)
            text += std::to_string(std::lround(reminder.time - now)) + ": " + reminder.alert + "\n";
        return text;
    }
};

// 604800 seconds are seven days. This reminder is expected in every case until notifications are
// turned off.
constexpr auto kInAWeek = "604800: Come and play Rubblewick!\n";

TEST_F(LocalNotifications, AreScheduledForEverythingThatTakesTime) {
    EXPECT_EQ(scheduled(), kInAWeek) << "energy above the maximum";
    ZBCredits::setCredits(kCreditEnergy, EnergyManager::energyInfo().energyMaxAmount);
    EXPECT_EQ(scheduled(), kInAWeek) << "energy at the maximum";

    const int missing = 20;
    const double full = missing * EnergyManager::energyInfo().recoverTime;
    // The expected text has the energy reminder after the one at 90 seconds, and the list is
    // sorted by time, so filling up must take longer than that.
    ASSERT_GT(full, 90);
    ZBCredits::setCredits(kCreditEnergy, EnergyManager::energyInfo().energyMaxAmount - missing);
    LifeManager::removeLife(1000);
    // Only the first two clocks lead to a reminder. The third has already run out, and the fourth
    // belongs to no known product.
    ZBTableToFile::write({{"kProductBluePrint2", ClockRecord{now, now + 60}},
                          {"kProductBluePrint36", ClockRecord{now, now + 90}},
                          {"kProductBluePrint3", ClockRecord{now - 60, now}},
                          {"kProductNobodyKnows", ClockRecord{now, now + 60}}},
                         ZBRealWorldClocks::kDefaultFile);
    EXPECT_EQ(scheduled(),
              "30: Diru has revived! Take revenge on that monster!\n"
              "60: Explorer's Pick has finished forging!\n"
              "90: Winter Explorer has finished forging!\n" +
                  std::to_string(std::lround(full)) + ": Your energy is full, come and explore!\n" +
                  kInAWeek);

    // The clocks and the missing energy stay as they are, so the empty result comes from the
    // setting alone.
    ZBLocalNotifications::setEnableLocalNotifications(false);
    EXPECT_EQ(scheduled(), "");
}

TEST_F(LocalNotifications, ClearTheBadgeWhenTheGameStartsOrResumes) {
    for (const auto event : {Application::Event::kStart, Application::Event::kResume}) {
        // Set again in each round, so that the second event has a badge of its own to clear.
        Reminders::setBadge(3);
        Application::emit(event);
        EXPECT_EQ(Reminders::badge(), 0);
    }
}

TEST_F(LocalNotifications, FinalCraftIsNotAnnouncedAfterTheEndOfTheGame) {
    DBInfoManager::setBlueprintAvailable(39, true);
    ZBTableToFile::write({{"kProductBluePrint39", ClockRecord{now - 60, now}}},
                         ZBRealWorldClocks::kDefaultFile);
    // Shows that the craft counts as completed at first, so the change below is due to the
    // setting.
    EXPECT_TRUE(BlueprintCompletedManager::haveCompletedCrafts());
    ZBSettings::write(kSettingGameFinished, true);
    EXPECT_FALSE(BlueprintCompletedManager::haveCompletedCrafts());
}

}  // namespace
