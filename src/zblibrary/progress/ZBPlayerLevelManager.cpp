#include "zblibrary/progress/ZBPlayerLevelManager.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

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
    if (!params_.experienceProgression)
        throw std::invalid_argument("ZBPlayerLevelManager: experienceProgression is missing");
    setInitialValues();
    const Json* saved = ZBSettings::find(params_.key);
    if (!saved) {
        save();
        return;
    }
    // Returns nullopt if the value is missing or damaged. A missing level or experience is then calculated
    // from the other values.
    const auto number = [](const Json& table, const std::string& name) {
        const Json& found = fieldIn(table, name);
        return found.is_number() ? std::optional(found.get<double>()) : std::nullopt;
    };
    // The saved data contains the total experience at which each known level starts. These totals stay the
    // same even if a new build has another progression. Only higher levels use the new progression.
    std::vector<double> totals;
    if (const auto cache = saved->find("experienceForLevel"); cache != saved->end())
        while (const auto total =
                   number(*cache, std::to_string(params_.initialLevel + static_cast<int>(totals.size()))))
            totals.push_back(*total);
    if (totals.size() > 1) experienceByLevel_ = std::move(totals);

    const int lastKnownLevel = params_.initialLevel + static_cast<int>(experienceByLevel_.size()) - 2;
    const auto experience = number(*saved, "currentExperience");
    const double level = number(*saved, "currentLevel").value_or(std::numeric_limits<double>::infinity());
    // If the saved level is damaged data, such as 2000000000, its experience would take very long to
    // calculate. So levels above this limit are only accepted if their total experience is in the saved data.
    constexpr int kMaxUnknownLevel = 1000;
    if (level >= params_.minLevel &&
        level <= std::min(params_.maxLevel, std::max(lastKnownLevel, kMaxUnknownLevel)))
        level_ = static_cast<int>(level);
    else
        while (level_ < lastKnownLevel && !isMaxed() && experience >= getExperienceForLevel(level_ + 1))
            ++level_;
    if (level_ > lastKnownLevel) {
        experienceByLevel_ = {params_.initialExperience, params_.initialExperienceToLevelUp};
        getExperienceForLevel(level_ + 1);
    }
    experience_ = std::min(experience.value_or(getExperienceForLevel(level_)), experienceByLevel_.back());
    levelStartExperience_ = experience_ - number(*saved, "currentExperienceDelta").value_or(0);
}

// Saves the new level if a listener destroys this object during `increaseExperience`.
ZBPlayerLevelManager::~ZBPlayerLevelManager() {
    if (isSavePending_) Errors::protect([this] { save(); });
}

void ZBPlayerLevelManager::setInitialValues() {
    level_ = params_.initialLevel;
    experience_ = levelStartExperience_ = params_.initialExperience;
    experienceByLevel_ = {params_.initialExperience, params_.initialExperienceToLevelUp};
}

void ZBPlayerLevelManager::reset() {
    setInitialValues();
    save();
}

double ZBPlayerLevelManager::getExperienceForLevel(int level) const {
    const auto index = static_cast<size_t>(std::max(level - params_.initialLevel, 0));
    while (experienceByLevel_.size() <= index) {
        const double last = experienceByLevel_.back();
        const double previousStep = last - experienceByLevel_[experienceByLevel_.size() - 2];
        const int next = params_.initialLevel + static_cast<int>(experienceByLevel_.size());
        experienceByLevel_.push_back(last + params_.experienceProgression(next, previousStep));
    }
    return experienceByLevel_[index];
}

double ZBPlayerLevelManager::getExperienceDeltaToLevelUp() const {
    return getExperienceForLevel(level_ + 1) - getExperienceForLevel(level_);
}

void ZBPlayerLevelManager::setLevel(int level) {
    if (level < params_.minLevel || level > params_.maxLevel) return;
    level_ = level;
    save();
}

void ZBPlayerLevelManager::increaseExperience(double gain) {
    if (!std::isfinite(gain) || gain < 0) return;
    const WeakRef<ZBPlayerLevelManager> self(this);
    const AtomicSave atomicSave;
    double remainingGain = gain;
    int reachedLevel = level_;
    for (;;) {
        const double missing = getExperienceForLevel(level_ + 1) - experience_;
        if (!(remainingGain >= missing)) break;
        // If a listener has lowered the new level with `setLevel`, don't raise it again. The listener could
        // lower it each time, and the loop would be endless.
        if (level_ < reachedLevel && missing <= 0) break;
        // Stop if the next level needs no experience: all later levels could be the same, and the loop would
        // be endless. Levels below the initial level never need experience, so continue there.
        const bool isStuck = level_ >= params_.initialLevel && !(getExperienceDeltaToLevelUp() > 0);
        if (isMaxed() || isStuck) {
            remainingGain = 0;
            break;
        }
        // After `setLevel` has lowered the level, the player may have more experience than the next level
        // needs. `missing` is then negative, and the surplus is added to the gain.
        remainingGain -= missing;
        goToNextLevel();
        reachedLevel = level_;
        isSavePending_ = true;  // saved after the loop, because saving each level would be slow
        ZBNotification::announce(*this, kPlayerLevelNotification,
                                 {PlayerLevelEvent::Phase::kLevelIncrease, *this});
        if (!self) return;
    }
    experience_ += remainingGain;
    save();
    ZBNotification::announce(*this, kPlayerLevelNotification,
                             {PlayerLevelEvent::Phase::kExperienceIncrease, *this, remainingGain});
}

void ZBPlayerLevelManager::setCurrentExperience(double experience) {
    if (!std::isfinite(experience)) return;
    if (experience >= experience_) return increaseExperience(experience - experience_);
    const double change = experience - std::exchange(experience_, experience);
    save();
    ZBNotification::announce(*this, kPlayerLevelNotification,
                             {PlayerLevelEvent::Phase::kExperienceIncrease, *this, change});
}

void ZBPlayerLevelManager::increaseLevel() {
    if (isMaxed()) return;
    goToNextLevel();
    save();
    ZBNotification::announce(*this, kPlayerLevelNotification,
                             {PlayerLevelEvent::Phase::kLevelIncrease, *this});
}

void ZBPlayerLevelManager::goToNextLevel() {
    ++level_;
    experience_ = levelStartExperience_ = getExperienceForLevel(level_);
}

void ZBPlayerLevelManager::save() {
    isSavePending_ = false;
    const double toLevelUp = getExperienceDeltaToLevelUp();
    Json cache = Json::object();
    for (size_t i = 0; i < experienceByLevel_.size(); ++i)
        cache[std::to_string(params_.initialLevel + static_cast<int>(i))] = experienceByLevel_[i];
    ZBSettings::write(params_.key, {{"currentLevel", level_},
                                    {"currentExperience", experience_},
                                    {"currentExperienceDelta", getExperienceDelta()},
                                    {"experienceDeltaToLevelUp", toLevelUp},
                                    {"experienceForLevel", cache}});
}
