// The wallet: every countable thing that the player owns, from coins to the equipment in his bag, as a named
// number. Kept in "ZBCreditsFile.json".
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/storage/StoredMap.h"

// Told with its name whenever the amount of a credit has changed.
inline const Notification<std::string> kCreditChanged{"creditChanged"};

namespace ZBCredits {

using Amounts = std::map<std::string, double>;

// A credit that the wallet does not know yet gets its starting amount, also after an update of the game.
void start(const Amounts& startingAmounts);
void stop();

// 0 for a credit that was never set.
double getCredits(std::string_view name);

// Set to std::nullopt it is forgotten: it reads 0, and the next start gives it its starting amount again.
void setCredits(std::string_view name, std::optional<double> quantity, Saving saving = Saving::kNow);

// Both return the new amount. There are no bounds: a caller tests first whether the player can afford it.
double addCredits(std::string_view name, double quantity = 1, Saving saving = Saving::kNow);
double removeCredits(std::string_view name, double quantity = 1, Saving saving = Saving::kNow);

void saveCredits();

}  // namespace ZBCredits
