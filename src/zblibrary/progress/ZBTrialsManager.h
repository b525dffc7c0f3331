// Refills a credit over real time, also while the program is closed: every full period adds a step, up to a
// maximum. A negative step drains it down to the minimum.
#pragma once

#include <string>

#include "zblibrary/storage/StoredMap.h"

class ZBTrialsManager {
public:
    struct Params {
        std::string key = "kTrialsManagerDefaultKey";  // of the setting that holds the time of the last step
        std::string trialsCredit;
        double trialsForUpdate = 1;
        double maxTrials = 50;
        double minTrials = 0;
        double updateTime = 10;  // seconds of a period
    };
    // The first manager of a key begins its first period.
    explicit ZBTrialsManager(Params params);

    Params params;  // may change at any time

    // Pays the periods that have passed. While the balance sits at its bound, the period keeps beginning
    // anew.
    void check(Saving saving = Saving::kNow);

    // Adds `times` steps; a balance outside the bounds comes back to the nearer one.
    void update(int times = 1, Saving saving = Saving::kNow);

    double getCurrentTrials() const;
    bool isMaxed() const { return getCurrentTrials() >= params.maxTrials; }
    bool isMin() const { return getCurrentTrials() <= params.minTrials; }

    // Seconds; negative when a step is overdue, since only `check` pays.
    double timeToUpdate() const;

    // Wall clock. Lies ahead when the player has set his clock back, until `check` begins the period anew.
    double getLastUpdateTime() const;

    // Seconds from now, as if a period began now; infinite when the refill never leads there.
    double timeToTrials(double trials) const;
    double timeToFullTrials() const { return isMaxed() ? 0 : timeToTrials(params.maxTrials); }

private:
    double secondsSinceUpdate() const;
    void startPeriod(Saving saving);

    bool isTimeSaved_ = false;  // as far as this one of the key's managers knows
};
