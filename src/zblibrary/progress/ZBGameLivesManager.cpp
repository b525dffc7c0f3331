#include "zblibrary/progress/ZBGameLivesManager.h"

#include <algorithm>
#include <utility>

ZBGameLivesManager::ZBGameLivesManager(Params params) : params_(params), lives_(params.lives) {
    resetLives();
}

void ZBGameLivesManager::setLives(std::int64_t value) {
    const int lives = static_cast<int>(std::clamp<std::int64_t>(value, params_.minLives, params_.maxLives));
    const auto announce = [&](LivesEvent::Phase phase, bool increased) {
        ZBNotification::announce(*this, kLivesEvent, {phase, this, lives, params_.lives, increased});
    };
    const WeakRef<ZBGameLivesManager> self(this);
    if (const int oldLives = std::exchange(lives_, lives); oldLives != lives)
        announce(LivesEvent::Phase::kChanged, lives > oldLives);
    // Don't send kEnded if a listener of kChanged has changed the lives again or destroyed this object.
    if (self && lives == params_.minLives && lives_ == lives) announce(LivesEvent::Phase::kEnded, false);
}
