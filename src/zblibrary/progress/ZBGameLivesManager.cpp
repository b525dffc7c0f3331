#include "zblibrary/progress/ZBGameLivesManager.h"

#include <algorithm>
#include <utility>

ZBGameLivesManager::ZBGameLivesManager(Params params) : params_(params), lives_(params.lives) {
    resetLives();
}

void ZBGameLivesManager::setLives(std::int64_t value) {
    const int lives = static_cast<int>(std::clamp<std::int64_t>(value, params_.minLives, params_.maxLives));
    const auto tell = [&](LivesEvent::Phase phase, bool increased) {
        ZBNotification::announce(*this, kLivesEvent, {phase, this, lives, params_.lives, increased});
    };
    const WeakRef<ZBGameLivesManager> self(this);
    if (const int before = std::exchange(lives_, lives); before != lives)
        tell(LivesEvent::Phase::kChanged, lives > before);
    // Unless whoever heard of it has given another life.
    if (self && lives == params_.minLives && lives_ == lives) tell(LivesEvent::Phase::kEnded, false);
}
