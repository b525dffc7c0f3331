// Achievements in levels, and how far the player has come with each.
//
//     ZBAchievementsManager achievements(
//         {.achievements = {{.conditions = {{"dug", {.value = 100, .cumulative = true, .persists = true}}},
//                            .info = {.titleLabel = "Mole"}}},
//          .achievementsBufferSize = 3});
//     achievements.postEvent("dug", 1);
//
// ZBAchievementsDisplay shows what is completed; ZBAchievementsReporter tells the networks.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/WeakRef.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/progress/AchievementDefinition.h"
#include "zblibrary/storage/StoredMap.h"

struct AchievementsEvent {
    enum class Phase { kCompleted, kLevelup };
    Phase phase;
    std::vector<const AchievementDefinition*> achievements{};  // all that one event has completed
    bool showBanner = true;                                    // by the game network
};
inline const Notification<AchievementsEvent> kAchievementsEvent{"achievements"};

struct ConditionProgress {
    double accumulatedValue = 0;
    bool completed = false;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(ConditionProgress, accumulatedValue, completed)

struct AchievementProgress {
    using Conditions = std::map<std::string, ConditionProgress, std::less<>>;
    bool completed = false;
    bool open = false;
    Conditions conditions;
    std::vector<Conditions> sequentialConditions;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(AchievementProgress, completed, open, conditions,
                                                sequentialConditions)

class ZBAchievementsManager : public Referable {
public:
    struct Params {
        std::vector<AchievementDefinition> achievements;
        // How many of the current level hear of events at once, at least one. Without it no event counts.
        std::optional<int> achievementsBufferSize;
        std::string json = "ZBAchievementsManagerFile.json";
        std::string currentLevelKey = "ZBAchievementsManagerCurrentLevel";  // in the settings
    };
    explicit ZBAchievementsManager(Params params);

    // A completed achievement is saved at once; what has been counted towards the others only when the
    // program is suspended or ends, so that a crash loses it.
    void postEvent(std::string_view event, double value);
    void forceCompleteAchievement(const AchievementDefinition& achievement);

    // The first ones of the current level that were incomplete when the list was last made. They stay in it
    // when they are completed, and others come only when it is made anew.
    const std::vector<const AchievementDefinition*>& getCurrentAchievements();
    std::vector<const AchievementDefinition*> getCurrentCompletedAchievements();
    void updateCurrentAchievements();

    int getCurrentLevel() const;
    void setCurrentLevel(int level);
    int totalLevels() const;  // the highest one that an achievement belongs to
    std::vector<const AchievementDefinition*> getAchievementsForLevel(int level) const;
    void updateLevel();  // goes on to the next level when all of this one is completed

    const AchievementProgress& progressOf(const AchievementDefinition& achievement) const;

    // 0 to 100, and beyond it for a sum that has passed its goal without meeting its condition.
    static double getConditionCompletePercent(const AchievementCondition& condition,
                                              const ConditionProgress& progress);
    double getConditionsCompletePercent(const AchievementDefinition& achievement) const;
    double getSequentialConditionsCompletePercent(const AchievementDefinition& achievement) const;
    double getAchievementCompletePercent(const AchievementDefinition& achievement) const;
    double getPersistAchievementCompletePercent(const AchievementDefinition& achievement) const;

    void setShowBanner(bool showBanner) { showBanner_ = showBanner; }

    // Lets what must be reached in one go begin anew, for a game of rounds; what persists stays.
    void clean();

    // Forgets everything that the player has done.
    void reset();

private:
    AchievementProgress& mutableProgressOf(const AchievementDefinition& achievement);
    bool update(const AchievementDefinition& achievement, std::string_view event, double value);
    void complete(const std::vector<const AchievementDefinition*>& achievements);

    Params params_;
    // Shared: a listener may destroy the manager while others are still to hear of them.
    std::shared_ptr<const std::vector<AchievementDefinition>> achievements_;
    std::map<std::string, AchievementProgress, std::less<>> progress_;  // of every achievement, by id
    std::optional<std::vector<const AchievementDefinition*>> current_;
    bool showBanner_ = true;
    StoredMap file_;
    Subscription saving_ = file_.willSave.add([this] { file_.values = progress_; });
};
