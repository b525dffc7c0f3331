// Refills a credit over time, for example energy, also while the game is closed. Each full period adds
// `trialsForUpdate`, up to the maximum. A negative value reduces the credit, down to the minimum.
#pragma once

#include <string>

#include "zblibrary/storage/StoredMap.h"

class ZBTrialsManager {
public:
    struct Params {
        std::string key = "kTrialsManagerDefaultKey";  // setting with the start of the refill period
        std::string trialsCredit;
        double trialsForUpdate = 1;
        double maxTrials = 50;
        double minTrials = 0;
        double updateTime = 10;  // length of a refill period in seconds
    };
    // Starts the first refill period, unless the settings already contain one.
    explicit ZBTrialsManager(Params params);

    Params params;  // can be changed at any time

    // Adds `trialsForUpdate` for each refill period that has passed. If the balance is already at the
    // maximum, only starts a new period, so that this time doesn't count later. The same applies to the
    // minimum if `trialsForUpdate` is negative.
    void check(Saving saving = Saving::kNow);

    // Adds `trialsForUpdate`, multiplied by `times`. Limits the balance to `minTrials` and `maxTrials`.
    void update(int times = 1, Saving saving = Saving::kNow);

    double getCurrentTrials() const;
    bool isMaxed() const { return getCurrentTrials() >= params.maxTrials; }
    bool isMin() const { return getCurrentTrials() <= params.minTrials; }

    // Returns the seconds until the refill period ends; negative if it has ended since the last `check`.
    double timeToUpdate() const;

    // Returns the wall clock time at which the refill period has started. If the player has set the clock
    // back, this time is in the future until `check` is called.
    double getLastUpdateTime() const;

    // Returns the seconds until the balance is `trials`, or infinity if it never will be. Assumes that a
    // period starts now, and that the balance changes evenly, not by `trialsForUpdate` at once.
    double timeToTrials(double trials) const;
    double timeToFullTrials() const { return isMaxed() ? 0 : timeToTrials(params.maxTrials); }

private:
    double secondsSinceUpdate() const;
    void startPeriod(Saving saving);

    bool isTimeSaved_ = false;  // false if the start of the period may not be on disk yet
};
