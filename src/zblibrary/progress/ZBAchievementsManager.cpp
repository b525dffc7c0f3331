#include "zblibrary/progress/ZBAchievementsManager.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

constexpr std::string_view kCategory = "ZB-Achievement";

// Resets the progress of conditions without `persists`. Also adds an entry for each new condition.
void clean(const AchievementConditions& conditions, AchievementProgress::Conditions& progress) {
    for (const auto& [event, condition] : conditions)
        if (ConditionProgress& each = progress[event]; !condition.persists) each = {};
}

void update(const AchievementConditions& conditions, AchievementProgress::Conditions& progress,
            std::string_view event, double value) {
    const auto condition = conditions.find(event);
    if (condition == conditions.end()) return;
    ConditionProgress& each = progress[condition->first];
    // Ignore NaN and infinity, for example from a division by 0: the sum would never be finite again.
    if (condition->second.cumulative && !std::isfinite(value)) return;
    if (condition->second.cumulative) value = each.accumulatedValue += value;
    each.completed = condition->second.evalFunc(value, condition->second.value);
}

bool areComplete(const AchievementConditions& conditions, const AchievementProgress::Conditions& progress) {
    return std::ranges::all_of(conditions,
                               [&](const auto& each) { return progress.at(each.first).completed; });
}

// Returns the average progress of the conditions. With `onlyPersisting`, only conditions with `persists`
// count. Returns nullopt if there are none.
std::optional<double> percentOf(const AchievementConditions& conditions,
                                const AchievementProgress::Conditions& progress, bool onlyPersisting) {
    double sum = 0;
    int count = 0;
    for (const auto& [event, condition] : conditions) {
        if (onlyPersisting && !condition.persists) continue;
        sum += ZBAchievementsManager::getConditionCompletePercent(condition, progress.at(event));
        ++count;
    }
    return count > 0 ? std::optional(sum / count) : std::nullopt;
}

std::optional<double> percentOfSteps(const AchievementDefinition& achievement,
                                     const AchievementProgress& progress, bool onlyPersisting) {
    double sum = 0;
    int count = 0;
    for (size_t i = 0; i < achievement.sequentialConditions.size(); ++i)
        if (const auto percent = percentOf(achievement.sequentialConditions[i],
                                           progress.sequentialConditions[i], onlyPersisting)) {
            sum += *percent;
            ++count;
        }
    return count > 0 ? std::optional(sum / count) : std::nullopt;
}

double percentOfAll(const AchievementDefinition& achievement, const AchievementProgress& progress,
                    bool onlyPersisting) {
    auto conditions = percentOf(achievement.conditions, progress.conditions, onlyPersisting);
    if (!conditions && !achievement.conditions.empty() && !progress.completed)
        conditions = 0;  // none of them persists
    const auto steps = percentOfSteps(achievement, progress, onlyPersisting);
    if (conditions && steps) return (*conditions + *steps) / 2;
    return conditions ? *conditions : steps.value_or(100);
}

}  // namespace

ZBAchievementsManager::ZBAchievementsManager(Params params)
    : params_(std::move(params)), file_(params_.json) {
    if (!params_.achievementsBufferSize)
        Errors::warn(
            "ZBAchievementsManager :: WARNING :: achievementsBufferSize is missing, so events are ignored");
    auto achievements = std::exchange(params_.achievements, {});
    for (size_t i = 0; i < achievements.size(); ++i)
        if (achievements[i].id.empty()) achievements[i].id = std::to_string(i + 1);
    achievements_ = std::make_shared<const std::vector<AchievementDefinition>>(std::move(achievements));
    for (const auto& [id, saved] : file_.values.items())
        Errors::protect("reading achievement " + id,
                        [&] { progress_.emplace(id, saved.get<AchievementProgress>()); });
    clean();
    file_.save();
}

// Afterwards, `progress_` contains each achievement and all its conditions. Other functions rely on this.
void ZBAchievementsManager::clean() {
    for (const AchievementDefinition& achievement : *achievements_) {
        AchievementProgress& progress = progress_[achievement.id];
        ::clean(achievement.conditions, progress.conditions);
        progress.sequentialConditions.resize(achievement.sequentialConditions.size());
        for (size_t i = 0; i < achievement.sequentialConditions.size(); ++i)
            ::clean(achievement.sequentialConditions[i], progress.sequentialConditions[i]);
    }
}

void ZBAchievementsManager::reset() {
    current_.reset();
    progress_.clear();
    clean();
    file_.save();
    setCurrentLevel(0);
}

AchievementProgress& ZBAchievementsManager::mutableProgressOf(const AchievementDefinition& achievement) {
    return progress_.at(achievement.id);
}
const AchievementProgress& ZBAchievementsManager::progressOf(const AchievementDefinition& achievement) const {
    return progress_.at(achievement.id);
}

void ZBAchievementsManager::postEvent(std::string_view event, double value) {
    std::vector<const AchievementDefinition*> completed;
    for (const AchievementDefinition* achievement : getCurrentAchievements())
        if (!progressOf(*achievement).completed && update(*achievement, event, value))
            completed.push_back(achievement);
    if (!completed.empty()) complete(completed);
}

// Updates the progress, and returns whether the achievement is complete now. If none of its conditions uses
// the event, returns false.
bool ZBAchievementsManager::update(const AchievementDefinition& achievement, std::string_view event,
                                   double value) {
    const auto hasEvent = [&](const AchievementConditions& conditions) { return conditions.contains(event); };
    const auto& steps = achievement.sequentialConditions;
    if (!hasEvent(achievement.conditions) && std::ranges::none_of(steps, hasEvent)) return false;

    AchievementProgress& progress = mutableProgressOf(achievement);
    ::update(achievement.conditions, progress.conditions, event, value);
    bool isComplete = true;  // whether all steps so far are complete
    for (size_t i = 0; i < steps.size(); ++i) {
        if (!isComplete) {
            ::clean(steps[i], progress.sequentialConditions[i]);
            continue;
        }
        ::update(steps[i], progress.sequentialConditions[i], event, value);
        isComplete = areComplete(steps[i], progress.sequentialConditions[i]);
    }
    return isComplete && areComplete(achievement.conditions, progress.conditions);
}

void ZBAchievementsManager::forceCompleteAchievement(const AchievementDefinition& achievement) {
    complete({&achievement});
}

void ZBAchievementsManager::complete(const std::vector<const AchievementDefinition*>& achievements) {
    for (const AchievementDefinition* achievement : achievements) {
        mutableProgressOf(*achievement).completed = true;
        ZBAnalytics::sendEventHit(kCategory, "Complete Achievement", achievement->achievementID);
    }
    file_.save();
    const auto keepAlive = achievements_;
    ZBNotification::announce(kAchievementsEvent,
                             {AchievementsEvent::Phase::kCompleted, achievements, showBanner_});
}

const std::vector<const AchievementDefinition*>& ZBAchievementsManager::getCurrentAchievements() {
    if (!current_) updateCurrentAchievements();
    return *current_;
}

void ZBAchievementsManager::updateCurrentAchievements() {
    current_.emplace();
    if (!params_.achievementsBufferSize) return;
    for (const AchievementDefinition* achievement : getAchievementsForLevel(getCurrentLevel())) {
        AchievementProgress& progress = mutableProgressOf(*achievement);
        if (progress.completed) continue;
        current_->push_back(achievement);
        if (!std::exchange(progress.open, true))
            ZBAnalytics::sendEventHit(kCategory, "Open Achievement", achievement->achievementID);
        if (std::ssize(*current_) >= *params_.achievementsBufferSize) return;
    }
}

std::vector<const AchievementDefinition*> ZBAchievementsManager::getCurrentCompletedAchievements() {
    auto completed = getCurrentAchievements();
    std::erase_if(completed, [this](auto* achievement) { return !progressOf(*achievement).completed; });
    return completed;
}

int ZBAchievementsManager::getCurrentLevel() const { return ZBSettings::read(params_.currentLevelKey, 0); }

void ZBAchievementsManager::setCurrentLevel(int level) { ZBSettings::write(params_.currentLevelKey, level); }

int ZBAchievementsManager::totalLevels() const {
    return std::accumulate(achievements_->begin(), achievements_->end(), 0,
                           [](int highest, const auto& each) { return std::max(highest, each.level); });
}

std::vector<const AchievementDefinition*> ZBAchievementsManager::getAchievementsForLevel(int level) const {
    std::vector<const AchievementDefinition*> found;
    for (const AchievementDefinition& achievement : *achievements_)
        if (achievement.level == level) found.push_back(&achievement);
    return found;
}

void ZBAchievementsManager::updateLevel() {
    const auto achievements = getAchievementsForLevel(getCurrentLevel());
    const bool areAllComplete = std::ranges::all_of(
        achievements, [this](auto* achievement) { return progressOf(*achievement).completed; });
    if (achievements.empty() || !areAllComplete) return;
    setCurrentLevel(getCurrentLevel() + 1);
    ZBNotification::announce(kAchievementsEvent, {AchievementsEvent::Phase::kLevelup});
}

double ZBAchievementsManager::getConditionCompletePercent(const AchievementCondition& condition,
                                                          const ConditionProgress& progress) {
    if (progress.completed) return 100;
    return condition.value > 0 ? 100 * progress.accumulatedValue / condition.value : 0;
}

double ZBAchievementsManager::getConditionsCompletePercent(const AchievementDefinition& achievement) const {
    return percentOf(achievement.conditions, progressOf(achievement).conditions, false).value_or(0);
}

double ZBAchievementsManager::getSequentialConditionsCompletePercent(
    const AchievementDefinition& achievement) const {
    return percentOfSteps(achievement, progressOf(achievement), false).value_or(0);
}

double ZBAchievementsManager::getAchievementCompletePercent(const AchievementDefinition& achievement) const {
    return percentOfAll(achievement, progressOf(achievement), false);
}

double ZBAchievementsManager::getPersistAchievementCompletePercent(
    const AchievementDefinition& achievement) const {
    return percentOfAll(achievement, progressOf(achievement), true);
}
