#include "game/Player/FreeEnergy.h"

#include <string>

#include "zblibrary/core/TimeLabel.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/progress/ZBTrialsManager.h"

const Product& FreeEnergy::reward() const { return *ZBProducts::getProduct(product); }

int FreeEnergy::amount() const { return static_cast<int>(reward().purchasedCreditsOfType(kCreditEnergy)); }

int FreeEnergy::timesLeft() const {
    ZBTrialsManager allowance({.key = std::string(refill),
                               .trialsCredit = std::string(credit),
                               .trialsForUpdate = static_cast<double>(times),
                               .maxTrials = static_cast<double>(times),
                               .updateTime = daysToSeconds(days)});
    allowance.check();
    return static_cast<int>(allowance.getCurrentTrials());
}
