#include "game/Player/ExperienceManager.h"

#include <optional>

#include "game/Configs/LevelsConfig.h"
#include "zblibrary/progress/ZBPlayerLevelManager.h"

namespace ExperienceManager {

namespace {
std::optional<ZBPlayerLevelManager> levels;
}  // namespace

void start() { levels.emplace(playerLevels()); }
void stop() { levels.reset(); }

int getCurrentLevel() { return levels.value().getLevel(); }
double getCurrentExpPercent() {
    return levels.value().getExperienceDelta() / levels->getExperienceDeltaToLevelUp() * 100;
}

void increaseExp(int amount) {
    const int level = getCurrentLevel();
    const double percent = getCurrentExpPercent();
    levels->increaseExperience(amount);
    ZBNotification::notify(kExperienceManagerNotication, {.initialLevel = level,
                                                          .finalLevel = getCurrentLevel(),
                                                          .initialExperiencePercent = percent,
                                                          .finalExperiencePercent = getCurrentExpPercent()});
}

void reset() { levels.value().reset(); }

}  // namespace ExperienceManager
