// The wallet: the amounts of everything that the player owns, from coins to equipment, by name. Saved in
// "ZBCreditsFile.json".
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/storage/StoredMap.h"

// Sent with the name of the credit when its amount has changed.
inline const Notification<std::string> kCreditChanged{"creditChanged"};

namespace ZBCredits {

using Amounts = std::map<std::string, double>;

// Credits without a saved amount get their starting amount, for example at the first start of the game, or
// when an update adds a new credit.
void start(const Amounts& startingAmounts);
void stop();

// Returns 0 if the credit was never set.
double getCredits(std::string_view name);

// If `quantity` is nullopt, removes the credit. Its amount is then 0, until the next start of the game
// restores its starting amount.
void setCredits(std::string_view name, std::optional<double> quantity, Saving saving = Saving::kNow);

// Both return the new amount. It can become negative, so first check whether the player can afford the price.
double addCredits(std::string_view name, double quantity = 1, Saving saving = Saving::kNow);
double removeCredits(std::string_view name, double quantity = 1, Saving saving = Saving::kNow);

void saveCredits();

}  // namespace ZBCredits
