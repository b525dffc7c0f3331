// Tells the networks what the player has achieved, for as long as it lives.
#pragma once

#include <functional>
#include <string>
#include <utility>

#include "zblibrary/progress/ZBAchievementsManager.h"

class ZBAchievementsReporter {
public:
    // Left out: there is no such network, or nobody is logged in.
    struct Params {
        std::function<void(const std::string& achievementID, bool showBanner)> unlockAchievement{};
        std::function<void(const std::string& facebookURL)> completeAchievement{};
    };
    explicit ZBAchievementsReporter(Params params)
        : listening_(ZBNotification::listen(
              kAchievementsEvent, [params = std::move(params)](const AchievementsEvent& event) {
                  for (const AchievementDefinition* achievement : event.achievements) {
                      if (params.unlockAchievement && !achievement->achievementID.empty())
                          params.unlockAchievement(achievement->achievementID, event.showBanner);
                      if (params.completeAchievement && !achievement->facebookURL.empty())
                          params.completeAchievement(achievement->facebookURL);
                  }
              })) {}

private:
    Subscription listening_;
};
