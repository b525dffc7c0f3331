// The player's level and experience. The experience isn't reset at a new level: it is a total. A progression
// defines the total at which each level starts.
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

// Returns the experience needed for one step: from `level - 1` to `level`. `previousStep` is the experience
// that was needed for the step before. The first step is defined by `initialExperienceToLevelUp` instead.
using ExperienceProgression = Callback<double(int level, double previousStep)>;

ExperienceProgression geometricProgression(double base,
                                           double ceiling = std::numeric_limits<double>::infinity());
ExperienceProgression linearProgression(double base,
                                        double ceiling = std::numeric_limits<double>::infinity());
ExperienceProgression constantProgression(double base);
// `steps[2]` is the experience needed from level 2 to level 3, and so on. After the end of the list, each
// step needs as much as the one before. If the player starts at level 1, `steps[0]` and `steps[1]` are
// ignored: `initialExperienceToLevelUp` defines the step to level 2.
ExperienceProgression tabledProgression(std::vector<double> steps);

class ZBPlayerLevelManager : public Referable {
public:
    struct Params {
        std::string key = "ZBPlayerLevelManager";  // name of the setting with the saved data
        int initialLevel = 1;
        int minLevel = 0;
        int maxLevel = std::numeric_limits<int>::max();
        double initialExperience = 0;              // total experience at the start of `initialLevel`
        double initialExperienceToLevelUp = 1500;  // total experience at the start of the next level
        ExperienceProgression experienceProgression = geometricProgression(1.32);
    };
    // Continues from the saved data, if there is any.
    explicit ZBPlayerLevelManager(Params params);
    ~ZBPlayerLevelManager() override;

    int getLevel() const { return level_; }
    double getCurrentExperience() const { return experience_; }

    double getExperienceDelta() const { return experience_ - levelStartExperience_; }
    // Returns the experience from the start of the current level to the start of the next one.
    double getExperienceDeltaToLevelUp() const;

    double getExperienceForLevel(int level) const;
    bool isMaxed() const { return level_ >= params_.maxLevel; }

    // Changes only the level, not the experience. Ignores levels below `minLevel` and above `maxLevel`.
    void setLevel(int level);

    // Sends kLevelIncrease for each new level, and then kExperienceIncrease. Rewards that the listeners save
    // are saved atomically with the experience. At `maxLevel`, ignores a gain that reaches the next level.
    void increaseExperience(double gain);

    // Sets the total experience. A higher total can raise the level, but a lower one never lowers it.
    void setCurrentExperience(double experience);

    // Sets level and experience to the start of the next level, if there is one.
    void increaseLevel();

    void reset();

private:
    void setInitialValues();
    void goToNextLevel();
    void save();

    Params params_;
    int level_ = 0;
    double experience_ = 0;
    double levelStartExperience_ = 0;
    // Total experience at the start of the initial level and the following ones, calculated as far as needed.
    mutable std::vector<double> experienceByLevel_;
    bool isSavePending_ = false;
};

struct PlayerLevelEvent {
    enum class Phase { kLevelIncrease, kExperienceIncrease };
    Phase phase;
    const ZBPlayerLevelManager& target;
    // For kExperienceIncrease: the change of the experience; negative if it was reduced. If the player has
    // reached a new level, this is only the experience since the start of that level.
    double increasedExperience = 0;
};
inline const Notification<PlayerLevelEvent> kPlayerLevelNotification{"playerLevel"};
