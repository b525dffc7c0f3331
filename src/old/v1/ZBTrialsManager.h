// Refills an amount in the player's wallet over time, such as energy. This amount is called "trials" here.
// Use zblibrary/progress/ZBTrialsManager.h instead. This older version can refill only one amount per game.
#pragma once

#include <string>

namespace old::v1::ZBTrialsManager {

struct Params {
    std::string trialsCredit;  // name of the refilled amount in ZBCredits
    int trialsForUpdate = 1;   // added after each refill period
    double maxTrials = 50;
    double updateTime = 10;  // length of a refill period in seconds
};
void init(Params params);

void check();                // adds `trialsForUpdate` for each period that has ended since the last call
void update(int steps = 1);  // adds `trialsForUpdate` this many times, without waiting
double timeToUpdate();       // seconds until the refill period ends; 0 or less if it has ended
bool isMaxed();
double timeToFullTrials();  // seconds; infinity if `trialsForUpdate` is 0

}  // namespace old::v1::ZBTrialsManager
