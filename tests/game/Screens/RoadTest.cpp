#include <gtest/gtest.h>

#include "game/Configs/Constants.h"
#include "game/Configs/SettingsConfig.h"
#include "game/Screens/ScreenHome/Road.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/stores/ZBSettings.h"

TEST(Road, LeadsToWhereThePlayerLeftTheTutorial) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    ZBSettings::start(settingsDefaults());
    const struct {
        int completed;  // phases
        Destination destination;
        int energyForAction;
    } cases[] = {
        {0, Destination::kIntro, 0},         {1, Destination::kFirstDigSite, 0},  {2, Destination::kForge, 0},
        {3, Destination::kMap, 0},           {4, Destination::kSecondDigSite, 0}, {5, Destination::kForge, 0},
        {6, Destination::kSecondDigSite, 0}, {7, Destination::kMap, 1},
    };
    for (const auto& each : cases) {
        if (each.completed > 0) ZBSettings::write(kSettingTutorialPhases[each.completed - 1], true);
        EXPECT_EQ(nextDestination(true), each.destination) << each.completed;
        EXPECT_EQ(ZBSettings::read<int>(kSettingEnergyForAction), each.energyForAction) << each.completed;
        EXPECT_EQ(nextDestination(false), Destination::kRevive);
    }
    ZBSettings::stop();
}
