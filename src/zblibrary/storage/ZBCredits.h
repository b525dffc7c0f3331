// The wallet: named amounts of what the player has, such as coins, energy and materials. Saved in
// "ZBCreditsFile.json".
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/storage/StoredMap.h"

// Sent when an amount has changed, for example the player's coins. The payload is the name of the amount.
inline const Notification<std::string> kCreditChanged{"creditChanged"};

namespace ZBCredits {

using Amounts = std::map<std::string, double>;

// Sets the starting amounts, for example of coins and energy. Amounts that are already saved stay the same.
void start(const Amounts& startingAmounts);
void stop();

// Returns the player's amount, for example of kCreditCoins; 0 if it was never set.
double getCredits(std::string_view name);

// If `quantity` is nullopt, removes the saved amount. The player then has 0, until the next start of the game
// restores the starting amount.
void setCredits(std::string_view name, std::optional<double> quantity, Saving saving = Saving::kNow);

// Both return the new amount. It can become negative, so first check whether the player can afford the price.
double addCredits(std::string_view name, double quantity = 1, Saving saving = Saving::kNow);
double removeCredits(std::string_view name, double quantity = 1, Saving saving = Saving::kNow);

void saveCredits();

}  // namespace ZBCredits
