// The player's level and experience. Experience only ever grows; E(level), the total at which a level begins,
// comes from a progression.
//
//     ZBPlayerLevelManager levels_{{.initialExperienceToLevelUp = 100}};
//
//     listening_ = ZBNotification::listen(kPlayerLevelNotification, [this](const PlayerLevelEvent& event) {
//         if (event.phase == PlayerLevelEvent::Phase::kLevelIncrease) celebrate(levels_.getLevel());
//     });
//     levels_.increaseExperience(120);  // level 2
#pragma once

#include <limits>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/WeakRef.h"
#include "zblibrary/core/ZBNotification.h"

// The experience from the level before up to `level`, given that of the level before.
using ExperienceProgression = Callback<double(int level, double previousStep)>;

ExperienceProgression geometricProgression(double base,
                                           double ceiling = std::numeric_limits<double>::infinity());
ExperienceProgression linearProgression(double base,
                                        double ceiling = std::numeric_limits<double>::infinity());
ExperienceProgression constantProgression(double base);
// From level 1 on; levels beyond the table repeat its last step.
ExperienceProgression tabledProgression(std::vector<double> steps);

class ZBPlayerLevelManager : public Referable {
public:
    struct Params {
        std::string key = "ZBPlayerLevelManager";  // of the setting that holds the player's record
        int initialLevel = 1;
        int minLevel = 0;
        int maxLevel = std::numeric_limits<int>::max();
        double initialExperience = 0;              // E(initialLevel)
        double initialExperienceToLevelUp = 1500;  // E(initialLevel + 1)
        ExperienceProgression experienceProgression = geometricProgression(1.32);
    };
    // Goes on from the saved record.
    explicit ZBPlayerLevelManager(Params params);
    ~ZBPlayerLevelManager() override;

    int getLevel() const { return level_; }
    double getCurrentExperience() const { return experience_; }

    // Experience gained since the start of this level, and the experience between its start and the next
    // level.
    double getExperienceDelta() const { return experience_ - levelStartExperience_; }
    double getExperienceDeltaToLevelUp() const;

    double getExperienceForLevel(int level) const;
    bool isMaxed() const { return level_ >= params_.maxLevel; }

    // Leaves the experience as it is; a level out of bounds is ignored.
    void setLevel(int level);

    // May raise the level several times, each announced; then the gain is. At the highest level, what would
    // lead beyond it is dropped. What listeners grant meanwhile is saved with the gain or not at all.
    void increaseExperience(double gain);

    // Sets the experience to a total. A lower one takes experience away, but never a level.
    void setCurrentExperience(double experience);

    // Takes the player to the beginning of the next level, if there is one.
    void increaseLevel();

    void reset();

private:
    void setInitialValues();
    void goToNextLevel();
    void save();

    Params params_;
    int level_ = 0;
    double experience_ = 0;
    double levelStartExperience_ = 0;  // the experience at which this level began
    // E of the initial level and of those after it, as far as they were needed.
    mutable std::vector<double> experienceByLevel_;
    bool isSavePending_ = false;
};

struct PlayerLevelEvent {
    enum class Phase { kLevelIncrease, kExperienceIncrease };
    Phase phase;
    const ZBPlayerLevelManager& target;
    double increasedExperience = 0;  // above the last level reached
};
inline const Notification<PlayerLevelEvent> kPlayerLevelNotification{"playerLevel"};
