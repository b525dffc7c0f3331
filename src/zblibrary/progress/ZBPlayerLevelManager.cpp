#include "zblibrary/progress/ZBPlayerLevelManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/stores/ZBSettings.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace {

// A display that fails must not cost the player the rest of his gain.
void tell(const PlayerLevelEvent& event) {
    Errors::protect([&] { ZBNotification::notify(kPlayerLevelNotification, event); });
}

}  // namespace

ExperienceProgression geometricProgression(double base, double ceiling) {
    return [=](int, double previous) { return std::min(ceiling, previous * base); };
}

ExperienceProgression linearProgression(double base, double ceiling) {
    return [=](int, double previous) { return std::min(ceiling, previous + base); };
}

ExperienceProgression constantProgression(double base) {
    return [=](int, double) { return base; };
}

ExperienceProgression tabledProgression(std::vector<double> steps) {
    return [steps = std::move(steps)](int level, double previous) {
        const auto index = static_cast<size_t>(level - 1);
        return index < steps.size() ? steps[index] : previous;
    };
}

ZBPlayerLevelManager::ZBPlayerLevelManager(Params params) : params_(std::move(params)) {
    startOver();
    const Json* saved = ZBSettings::find(params_.key);
    if (!saved) {
        save();
        return;
    }
    try {
        const int level = saved->at("currentLevel").get<int>();
        const auto experience = saved->at("currentExperience").get<double>();
        const auto delta = saved->at("currentExperienceDelta").get<double>();
        // A changed progression applies to the levels that the player hasn't come near yet.
        std::vector<double> totals;
        const Json& cache = saved->at("experienceForLevel");
        for (int i = params_.initialLevel; cache.contains(std::to_string(i)); ++i)
            totals.push_back(cache.at(std::to_string(i)).get<double>());
        if (totals.size() > 1) totals_ = std::move(totals);
        // A record knows the experience up to the next level: a damaged one must not count on for years.
        const int highest = params_.initialLevel + static_cast<int>(totals_.size()) - 2;
        level_ = std::clamp(level, std::min(params_.minLevel, highest), std::min(params_.maxLevel, highest));
        experience_ = std::min(experience, totals_.back());
        base_ = experience_ - delta;
    } catch (const Json::exception&) {
        startOver();
    }
}

void ZBPlayerLevelManager::startOver() {
    level_ = params_.initialLevel;
    experience_ = base_ = params_.initialExperience;
    totals_ = {params_.initialExperience, params_.initialExperienceToLevelUp};
}

void ZBPlayerLevelManager::reset() {
    startOver();
    save();
}

double ZBPlayerLevelManager::getExperienceForLevel(int level) {
    const auto index = static_cast<size_t>(std::max(level - params_.initialLevel, 0));
    while (totals_.size() <= index) {
        const double last = totals_.back();
        const double previousStep = last - totals_[totals_.size() - 2];
        const int next = params_.initialLevel + static_cast<int>(totals_.size());
        totals_.push_back(last + params_.experienceProgression(next, previousStep));
    }
    return totals_[index];
}

double ZBPlayerLevelManager::getExperienceDeltaToLevelUp() {
    return getExperienceForLevel(level_ + 1) - getExperienceForLevel(level_);
}

void ZBPlayerLevelManager::setLevel(int level) {
    if (level < params_.minLevel || level > params_.maxLevel) return;
    level_ = level;
    save();
}

void ZBPlayerLevelManager::increaseExperience(double gain) {
    if (!std::isfinite(gain) || gain < 0) return;
    const Ref<ZBPlayerLevelManager> self(this);
    const SavedTogether wholeGain;
    double rest = gain;
    for (;;) {
        const double missing = getExperienceForLevel(level_ + 1) - experience_;
        if (rest < missing) break;
        // A progression that doesn't grow would raise the level for ever. Below the initial level none does.
        const bool isStuck = level_ >= params_.initialLevel && getExperienceDeltaToLevelUp() <= 0;
        if (isMaxed() || isStuck) {
            rest = 0;
            break;
        }
        rest -= missing;  // more than there was, after a level was taken away
        increaseLevel();
        if (!self) return;
    }
    experience_ += rest;
    save();
    tell({PlayerLevelEvent::Phase::kExperienceIncrease, *this, rest});
}

void ZBPlayerLevelManager::setCurrentExperience(double experience) {
    if (!std::isfinite(experience)) return;
    if (experience >= experience_) return increaseExperience(experience - experience_);
    const double change = experience - std::exchange(experience_, experience);
    save();
    tell({PlayerLevelEvent::Phase::kExperienceIncrease, *this, change});
}

void ZBPlayerLevelManager::increaseLevel() {
    if (isMaxed()) return;
    ++level_;
    experience_ = base_ = getExperienceForLevel(level_);
    save();
    tell({PlayerLevelEvent::Phase::kLevelIncrease, *this});
}

void ZBPlayerLevelManager::save() {
    const double toLevelUp = getExperienceDeltaToLevelUp();
    Json cache = Json::object();
    for (size_t i = 0; i < totals_.size(); ++i)
        cache[std::to_string(params_.initialLevel + static_cast<int>(i))] = totals_[i];
    ZBSettings::write(params_.key, {{"currentLevel", level_},
                                    {"currentExperience", experience_},
                                    {"currentExperienceDelta", getExperienceDelta()},
                                    {"experienceDeltaToLevelUp", toLevelUp},
                                    {"experienceForLevel", cache}});
}
