// Refills the player's trials (energy, for example) over time. Use zblibrary/progress/ZBTrialsManager.h
// instead. This older version supports only one kind of trials per game. After each refill, a new period
// starts, even if the player has all trials. So the first refill after using a trial may come early. If the
// player sets the clock back, refills come late.
#pragma once

#include <string>

namespace old::v1::ZBTrialsManager {

struct Params {
    std::string trialsCredit;  // name of the trials in ZBCredits
    int trialsForUpdate = 1;   // added after each period
    double maxTrials = 50;
    double updateTime = 10;  // seconds per period
};
void init(Params params);

void check();                // adds the trials of all periods that have passed
void update(int steps = 1);  // adds the trials of this many periods, without waiting
double timeToUpdate();       // seconds; 0 or less if a refill is due
bool isMaxed();
double timeToFullTrials();  // seconds; infinity if `trialsForUpdate` is 0

}  // namespace old::v1::ZBTrialsManager
