#include "zblibrary/progress/ZBTrialsManager.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "platform/Checked.h"
#include "platform/Clock.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

struct RefillRecord {
    double lastUpdateTime;  // wall clock, whole seconds
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(RefillRecord, lastUpdateTime)

namespace {
double now() { return std::floor(Clock::wallTime()); }

// Throws if `value` is NaN. Without this check, the player would silently get `minTrials` or `maxTrials`.
double checkedNotNan(double value, std::string_view what) {
    constexpr double kInfinite = std::numeric_limits<double>::infinity();
    return checked(value, what, -kInfinite, kInfinite);
}
}  // namespace

ZBTrialsManager::ZBTrialsManager(Params p) : params(std::move(p)) {
    if (!ZBSettings::find(params.key)) startPeriod(Saving::kNow);
}

void ZBTrialsManager::check(Saving saving) {
    const bool isAtBound = params.trialsForUpdate > 0 ? isMaxed() : params.trialsForUpdate < 0 && isMin();
    const double elapsed = secondsSinceUpdate();
    // While the amount is at its limit, start a new period at each check, so that this time doesn't count for
    // later refills. Also start a new period if the player has set the clock back, so that the next refill
    // doesn't come too late.
    if (isAtBound || elapsed < 0) {
        startPeriod(Saving::kLater);
        isTimeSaved_ = false;
        return;
    }
    // The code above changes the start of the period only in memory, so write it to disk now. If the process
    // was killed, the next start of the game would load an older time and refill too much.
    if (!std::exchange(isTimeSaved_, true)) ZBSettings::save();
    if (elapsed < checkedNotNan(params.updateTime, "ZBTrialsManager: updateTime")) return;

    const AtomicSave atomicSave;  // if the process is killed, the same period must not count twice
    startPeriod(saving);
    // Limit the number of periods: it can be too large for an int. If `updateTime` is 0, refill completely.
    constexpr double kMaxPeriods = 1e9;
    const double periods = params.updateTime > 0 ? elapsed / params.updateTime : kMaxPeriods;
    update(static_cast<int>(std::min(periods, kMaxPeriods)), saving);
}

void ZBTrialsManager::update(int times, Saving saving) {
    const double balance = getCurrentTrials();
    const double minGain = checkedNotNan(params.minTrials, "ZBTrialsManager: minTrials") - balance;
    const double maxGain = checkedNotNan(params.maxTrials, "ZBTrialsManager: maxTrials") - balance;
    const double change = checkedNotNan(params.trialsForUpdate, "ZBTrialsManager: trialsForUpdate") * times;
    const double gain = std::max(minGain, std::min(maxGain, change));
    if (gain != 0) ZBCredits::addCredits(params.trialsCredit, gain, saving);
}

double ZBTrialsManager::getCurrentTrials() const { return ZBCredits::getCredits(params.trialsCredit); }

double ZBTrialsManager::timeToUpdate() const { return params.updateTime - secondsSinceUpdate(); }

double ZBTrialsManager::timeToTrials(double trials) const {
    const double missing = trials - getCurrentTrials();
    if (missing == 0) return 0;
    const bool isBeyondBound =
        params.trialsForUpdate > 0 ? trials > params.maxTrials : trials < params.minTrials;
    if (isBeyondBound || params.trialsForUpdate * missing <= 0)
        return std::numeric_limits<double>::infinity();
    return missing * params.updateTime / params.trialsForUpdate;
}

double ZBTrialsManager::getLastUpdateTime() const {
    // If the saved time is missing or damaged, returns a future time. Then `check` starts a new period, as it
    // does when the player has set the clock back.
    return ZBSettings::read(params.key, RefillRecord{now() + 1}).lastUpdateTime;
}

double ZBTrialsManager::secondsSinceUpdate() const { return now() - getLastUpdateTime(); }

void ZBTrialsManager::startPeriod(Saving saving) {
    ZBSettings::write(params.key, RefillRecord{now()}, saving);
}
