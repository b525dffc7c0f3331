// Refills an amount in the player's wallet over time, for example energy, also while the game is closed. This
// amount is called "trials" here. Each full period adds `trialsForUpdate`, up to the maximum. A negative
// value reduces the amount, down to the minimum.
#pragma once

#include <string>

#include "zblibrary/storage/StoredMap.h"

class ZBTrialsManager {
public:
    struct Params {
        std::string key = "kTrialsManagerDefaultKey";  // setting with the start of the refill period
        std::string trialsCredit;                      // name of the credit in the wallet, such as "coins"
        double trialsForUpdate = 1;
        double maxTrials = 50;
        double minTrials = 0;
        double updateTime = 10;  // length of a refill period in seconds
    };
    // Starts the first refill period, unless the start of a period is already saved under `key`.
    explicit ZBTrialsManager(Params params);

    Params params;  // can be changed at any time

    // Adds `trialsForUpdate` for each refill period that has passed. Call this regularly, even while the
    // amount is at its limit. Otherwise, the time at the limit counts for later refills.
    void check(Saving saving = Saving::kNow);

    // Adds `trialsForUpdate`, multiplied by `times`. Limits the result to `minTrials` and `maxTrials`.
    void update(int times = 1, Saving saving = Saving::kNow);

    double getCurrentTrials() const;
    bool isMaxed() const { return getCurrentTrials() >= params.maxTrials; }
    bool isMin() const { return getCurrentTrials() <= params.minTrials; }

    // Returns the seconds until the refill period ends; negative if it has ended since the last `check`.
    double timeToUpdate() const;

    // Returns the wall clock time, in seconds, at which the current refill period has started.
    double getLastUpdateTime() const;

    // Estimates the seconds until the amount reaches `trials`, as if a refill period started now. Returns
    // infinity if the amount never gets there.
    double timeToTrials(double trials) const;
    double timeToFullTrials() const { return isMaxed() ? 0 : timeToTrials(params.maxTrials); }

private:
    double secondsSinceUpdate() const;
    void startPeriod(Saving saving);

    bool isTimeSaved_ = false;  // false if the start of the refill period may not be on disk yet
};
