#include "zblibrary/storage/ZBCredits.h"

#include "platform/Checked.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/core/ZBUtil.h"

namespace ZBCredits {

namespace {

Service<StoredMap> wallet{"ZBCredits"};

std::optional<double> amountIn(const Json& value) {
    if (value.is_number()) return value.get<double>();
    return value.is_string() ? toNumber(value.get_ref<const std::string&>()) : std::nullopt;
}

}  // namespace

void start(const Amounts& startingAmounts) {
    wallet.emplace("ZBCreditsFile.json");
    // Remove invalid amounts, such as null, which JSON files contain instead of NaN. These credits get their
    // starting amounts again.
    for (auto credit = wallet->values.begin(); credit != wallet->values.end();)
        credit = amountIn(*credit) ? std::next(credit) : wallet->values.erase(credit);
    for (const auto& [name, amount] : startingAmounts)
        if (!wallet->values.contains(name)) wallet->values[name] = amount;
    wallet->save();
}

void stop() { wallet.reset(); }

double getCredits(std::string_view name) {
    const auto found = wallet->values.find(name);
    return found == wallet->values.end() ? 0 : amountIn(*found).value_or(0);
}

void setCredits(std::string_view name, std::optional<double> quantity, Saving saving) {
    if (quantity) checked(*quantity, name);  // throws for NaN and infinity, which would be saved as null
    const double before = getCredits(name);
    if (quantity)
        wallet->values[name] = *quantity;
    else
        wallet->values.erase(name);
    wallet->save(saving);
    // `announce` catches and reports exceptions of listeners, so they can't stop a purchase halfway.
    if (quantity.value_or(0) != before) ZBNotification::announce(kCreditChanged, std::string(name));
}

double addCredits(std::string_view name, double quantity, Saving saving) {
    const double amount = getCredits(name) + quantity;
    setCredits(name, amount, saving);
    return amount;
}

double removeCredits(std::string_view name, double quantity, Saving saving) {
    return addCredits(name, -quantity, saving);
}

void saveCredits() { wallet->save(); }

}  // namespace ZBCredits
