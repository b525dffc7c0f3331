#include "game/Player/FreeEnergy.h"

#include <map>
#include <string>

#include "zblibrary/core/Service.h"
#include "zblibrary/core/TimeLabel.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/progress/ZBTrialsManager.h"

namespace {
Service<std::map<std::string_view, ZBTrialsManager>> allowances{"FreeEnergy"};  // by `refill`
}

void FreeEnergy::start() { allowances.emplace(); }
void FreeEnergy::stop() { allowances.reset(); }

const Product& FreeEnergy::reward() const { return *ZBProducts::getProduct(product); }

int FreeEnergy::amount() const { return static_cast<int>(reward().purchasedCreditsOfType(kCreditEnergy)); }

int FreeEnergy::timesLeft() const {
    ZBTrialsManager& allowance =
        allowances
            ->try_emplace(refill, ZBTrialsManager::Params{.key = std::string(refill),
                                                          .trialsCredit = std::string(credit),
                                                          .trialsForUpdate = static_cast<double>(times),
                                                          .maxTrials = static_cast<double>(times),
                                                          .updateTime = daysToSeconds(days)})
            .first->second;
    allowance.check();
    return static_cast<int>(allowance.getCurrentTrials());
}
