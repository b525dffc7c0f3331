#include "old/v1/ZBTrialsManager.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "platform/Clock.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace old::v1::ZBTrialsManager {

namespace {

constexpr auto kKey = "kTrialsManagerKey";
constexpr auto kTimeField = "lastUpdateTime";

Params params;

double now() { return std::floor(Clock::wallTime()); }
void saveUpdateTime() { ZBSettings::write(kKey, Json{{kTimeField, now()}}); }

// Returns the start of the current refill period. If no valid time is saved, a new period starts now.
double lastUpdateTime() {
    const auto saved = ZBSettings::read<Json>(kKey);
    if (const Json& time = fieldIn(saved, kTimeField); time.is_number()) return time.get<double>();
    saveUpdateTime();
    return now();
}

double elapsed() { return now() - lastUpdateTime(); }
double balance() { return ZBCredits::getCredits(params.trialsCredit); }

}  // namespace

void init(Params newParams) {
    params = std::move(newParams);
    lastUpdateTime();
}

void check() {
    if (!(params.updateTime > 0) || elapsed() < params.updateTime) return;
    const int steps = static_cast<int>(std::min(elapsed() / params.updateTime, 1e9));
    const AtomicSave atomicSave;
    saveUpdateTime();
    update(steps);
}

void update(int steps) {
    if (isMaxed()) return;
    const double granted = static_cast<double>(params.trialsForUpdate) * steps;
    ZBCredits::addCredits(params.trialsCredit, std::min(params.maxTrials - balance(), granted));
}

double timeToUpdate() { return params.updateTime - elapsed(); }
bool isMaxed() { return balance() >= params.maxTrials; }

double timeToFullTrials() {
    if (isMaxed()) return 0;
    if (params.trialsForUpdate == 0) return std::numeric_limits<double>::infinity();
    return (params.maxTrials - balance()) * params.updateTime / params.trialsForUpdate;
}

}  // namespace old::v1::ZBTrialsManager
