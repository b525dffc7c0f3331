#include "game/Player/FreeEnergy.h"

#include <map>
#include <string>

#include "zblibrary/core/Service.h"
#include "zblibrary/core/TimeLabel.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/progress/ZBTrialsManager.h"

namespace {
Service<std::map<std::string_view, ZBTrialsManager>> allowances{"FreeEnergy"};  // by `FreeEnergy::refillKey`
}

void FreeEnergy::start() { allowances.emplace(); }
void FreeEnergy::stop() { allowances.reset(); }

const Product& FreeEnergy::reward() const { return *ZBProducts::getProduct(product); }

int FreeEnergy::amount() const { return static_cast<int>(reward().purchasedCreditsOfType(kCreditEnergy)); }

int FreeEnergy::updateTimesLeft() const {
    ZBTrialsManager& allowance =
        allowances
            ->try_emplace(refillKey, ZBTrialsManager::Params{.key = std::string(refillKey),
                                                             .trialsCredit = std::string(credit),
                                                             .trialsForUpdate = static_cast<double>(maxTimes),
                                                             .maxTrials = static_cast<double>(maxTimes),
                                                             .updateTime = daysToSeconds(refillDays)})
            .first->second;
    allowance.check();
    return static_cast<int>(allowance.getCurrentTrials());
}
