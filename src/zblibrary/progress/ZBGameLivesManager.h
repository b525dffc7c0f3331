// Counts lives, between bounds.
#pragma once

#include <cstdint>
#include <limits>

#include "platform/WeakRef.h"
#include "zblibrary/core/ZBNotification.h"

class ZBGameLivesManager;

struct LivesEvent {
    enum class Phase { kChanged, kEnded };
    Phase phase;
    const ZBGameLivesManager* target;
    int lives;
    int initialLives;
    bool increased = false;  // or else fewer
};
inline const Notification<LivesEvent> kLivesEvent{"lives"};

// Nothing is saved. What goes beyond a bound ends there; "ended" is told each time that the lives are set to
// their minimum, whether they were there already or not.
class ZBGameLivesManager : public Referable {
public:
    struct Params {
        int lives = 1;
        int minLives = 0;
        int maxLives = std::numeric_limits<int>::max();
    };
    explicit ZBGameLivesManager(Params params);

    int lives() const { return lives_; }

    void setLives(std::int64_t value);
    void increaseLives(std::int64_t value = 1) { setLives(lives_ + value); }
    void decreaseLives(std::int64_t value = 1) { setLives(lives_ - value); }
    void resetLives() { setLives(params_.lives); }

private:
    Params params_;
    int lives_;
};
