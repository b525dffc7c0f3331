#include <gtest/gtest.h>

#include "game/Configs/SettingKeys.h"
#include "game/Configs/SettingsConfig.h"
#include "game/Screens/ScreenHome/Destination.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBSettings.h"

TEST(Destination, DependsOnCompletedTutorialPhasesAndOnWhetherTheHeroIsAlive) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    ZBSettings::start(settingsDefaults());
    const struct {
        int completed;  // number of completed phases
        Destination destination;
        bool isLearning;
    } cases[] = {
        {0, Destination::kIntro, true},         {1, Destination::kFirstDigSite, true},
        {2, Destination::kForge, true},         {3, Destination::kMap, true},
        {4, Destination::kSecondDigSite, true}, {5, Destination::kForge, true},
        {6, Destination::kSecondDigSite, true}, {7, Destination::kMap, false},
    };
    for (const auto& each : cases) {
        if (each.completed > 0) ZBSettings::write(kSettingTutorialPhases[each.completed - 1], true);
        EXPECT_EQ(nextDestination(true), each.destination) << each.completed;
        EXPECT_EQ(tutorialDestination().has_value(), each.isLearning) << each.completed;
        EXPECT_EQ(nextDestination(false), Destination::kRevive);
    }
    ZBSettings::stop();
}
