// Achievements, grouped into levels. When all achievements of a level are completed, `updateLevel` starts the
// next one. The game posts events, which change the player's progress.
//
//     ZBAchievementsManager achievements(
//         {.achievements = {{.conditions = {{"dug", {.value = 100, .cumulative = true, .persists = true}}},
//                            .info = {.titleLabel = "Mole"}}},
//          .achievementsBufferSize = 3});  // only the first three incomplete achievements react to events
//     achievements.postEvent("dug", 1);
//
// Create only one manager, and keep it as long as the game runs. If you destroy it earlier, the latest
// progress can be lost (see `postEvent`).
//
// ZBAchievementsDisplay shows completed achievements. ZBAchievementsReporter reports them to the game network
// and the social network.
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
    std::vector<const AchievementDefinition*> achievements{};  // completed together; empty for kLevelup
    bool showBanner = true;  // false if the game shows its own banner instead of the game network's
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
        // How many achievements react to events at the same time: the first incomplete ones of the current
        // level. Without a value, all events are ignored.
        std::optional<int> achievementsBufferSize;
        std::string json = "ZBAchievementsManagerFile.json";
        std::string currentLevelKey = "ZBAchievementsManagerCurrentLevel";  // setting with the current level
    };
    explicit ZBAchievementsManager(Params params);

    // Updates the progress of the achievements that react to this event. The progress is saved when an
    // achievement is completed, and when the game is suspended or exits. A crash loses newer progress.
    void postEvent(std::string_view event, double value);
    void forceCompleteAchievement(const AchievementDefinition& achievement);

    // Returns the achievements that react to events; see `achievementsBufferSize`.
    const std::vector<const AchievementDefinition*>& getCurrentAchievements();
    std::vector<const AchievementDefinition*> getCurrentCompletedAchievements();
    // Replaces completed achievements by the next incomplete ones of the current level.
    void updateCurrentAchievements();

    int getCurrentLevel() const;
    void setCurrentLevel(int level);
    int totalLevels() const;  // the highest level of all achievements
    std::vector<const AchievementDefinition*> getAchievementsForLevel(int level) const;
    // Starts the next level if all achievements of the current one are completed. The new achievements react
    // to events only after `updateCurrentAchievements`.
    void updateLevel();

    const AchievementProgress& progressOf(const AchievementDefinition& achievement) const;

    // These functions return the progress in percent. The result can be below 0 or above 100, so limit it
    // before you show it.
    static double getConditionCompletePercent(const AchievementCondition& condition,
                                              const ConditionProgress& progress);
    double getConditionsCompletePercent(const AchievementDefinition& achievement) const;
    double getSequentialConditionsCompletePercent(const AchievementDefinition& achievement) const;
    double getAchievementCompletePercent(const AchievementDefinition& achievement) const;
    double getPersistAchievementCompletePercent(const AchievementDefinition& achievement) const;

    void setShowBanner(bool showBanner) { showBanner_ = showBanner; }

    // Resets all conditions without `persists`. For games with rounds: call it at the start of a round.
    void clean();

    // Deletes all progress and returns to level 0.
    void reset();

private:
    AchievementProgress& mutableProgressOf(const AchievementDefinition& achievement);
    bool update(const AchievementDefinition& achievement, std::string_view event, double value);
    void complete(const std::vector<const AchievementDefinition*>& achievements);

    Params params_;
    // Shared, because listeners receive pointers to these achievements, and one of the listeners may destroy
    // the manager.
    std::shared_ptr<const std::vector<AchievementDefinition>> achievements_;
    std::map<std::string, AchievementProgress, std::less<>> progress_;  // key: id of the achievement
    std::optional<std::vector<const AchievementDefinition*>> current_;
    bool showBanner_ = true;
    StoredMap file_;
    Subscription saving_ = file_.onSaving.add([this] { file_.values = progress_; });
};
