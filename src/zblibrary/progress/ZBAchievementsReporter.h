// Reports completed achievements, for example to ZBGameNetwork and ZBFB, as long as the object exists.
#pragma once

#include <string>
#include <utility>

#include "platform/Callback.h"
#include "zblibrary/progress/ZBAchievementsManager.h"

class ZBAchievementsReporter {
public:
    // `unlockAchievement` is for the game network, and `completeAchievement` for the social network. Leave a
    // callback empty if the game doesn't use this network.
    struct Params {
        Callback<void(const std::string& achievementID, bool showBanner)> unlockAchievement{};
        Callback<void(const std::string& facebookURL)> completeAchievement{};
    };
    explicit ZBAchievementsReporter(Params params)
        : listening_(ZBNotification::listen(
              kAchievementsEvent, [params = std::move(params)](const AchievementsEvent& event) {
                  for (const AchievementDefinition* achievement : event.achievements) {
                      if (!achievement->achievementID.empty())
                          params.unlockAchievement(achievement->achievementID, event.showBanner);
                      if (!achievement->facebookURL.empty())
                          params.completeAchievement(achievement->facebookURL);
                  }
              })) {}

private:
    Subscription listening_;
};
