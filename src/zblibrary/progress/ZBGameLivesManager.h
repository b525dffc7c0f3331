// Counts the player's lives, and sends an event when they change or run out.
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
    bool increased = false;  // only for kChanged: whether lives were added
};
inline const Notification<LivesEvent> kLivesEvent{"lives"};

// The number of lives isn't saved. Each time it is set to `minLives`, kEnded is sent, even if it already had
// this value. But if a listener of kChanged gives the player new lives, kEnded isn't sent.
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
