#include "zblibrary/progress/ZBGameLivesManager.h"

#include <algorithm>
#include <utility>

ZBGameLivesManager::ZBGameLivesManager(Params params) : params_(params), lives_(params.lives) {
    resetLives();
}

void ZBGameLivesManager::setLives(std::int64_t value) {
    const int lives = static_cast<int>(std::clamp<std::int64_t>(value, params_.minLives, params_.maxLives));
    const auto tell = [&](LivesEvent::Phase phase, bool increased) {
        ZBNotification::notify(kLivesEvent, {phase, this, lives, params_.lives, increased});
    };
    const Ref<ZBGameLivesManager> self(this);
    if (const int before = std::exchange(lives_, lives); before != lives)
        tell(LivesEvent::Phase::kChanged, lives > before);
    if (self && lives == params_.minLives) tell(LivesEvent::Phase::kEnded, false);
}
