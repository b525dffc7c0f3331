// Unlike today's refill there is one for the whole program, and only up to a maximum. While the credit is
// full its period goes on, so the first refill after spending may come early; time beyond whole periods is
// lost at each check; a clock that is set back delays the next refill.
#pragma once

#include <string>

namespace old::v1::ZBTrialsManager {

struct Params {
    std::string trialsCredit;
    int trialsForUpdate = 1;  // credits a period
    double maxTrials = 50;
    double updateTime = 10;  // s
};
void init(Params params);

void check();                // grants the periods that have passed
void update(int steps = 1);  // grants that many at once
double timeToUpdate();       // s; below 0 when a refill is due
bool isMaxed();
double timeToFullTrials();  // s; without end when nothing is ever granted

}  // namespace old::v1::ZBTrialsManager
