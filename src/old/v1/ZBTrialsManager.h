// Refills a credit, such as energy, over time. Use zblibrary/progress/ZBTrialsManager.h instead. This older
// version supports only one credit per game. Periods also continue while the credit is at its maximum, so
// the first refill after spending may come early. If the player sets the clock back, refills come late.
#pragma once

#include <string>

namespace old::v1::ZBTrialsManager {

struct Params {
    std::string trialsCredit;
    int trialsForUpdate = 1;  // credits per period
    double maxTrials = 50;
    double updateTime = 10;  // seconds per period
};
void init(Params params);

void check();                // adds the credits of all periods that have passed
void update(int steps = 1);  // adds the credits of this many periods now
double timeToUpdate();       // seconds; 0 or less if a refill is due
bool isMaxed();
double timeToFullTrials();  // seconds; infinity if trials are never refilled

}  // namespace old::v1::ZBTrialsManager
