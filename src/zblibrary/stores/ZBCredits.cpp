#include "zblibrary/stores/ZBCredits.h"

#include <charconv>
#include <optional>
#include <stdexcept>

#include "platform/Errors.h"
#include "zblibrary/core/Service.h"

namespace ZBCredits {

namespace {

Service<StoredMap> wallet{"ZBCredits"};

// Nothing when the wallet file holds something that is no number.
std::optional<double> amountOf(std::string_view name) {
    const auto found = wallet->values.find(name);
    if (found == wallet->values.end()) return 0;
    if (found->is_number()) return found->get<double>();
    if (!found->is_string()) return std::nullopt;
    const auto& text = found->get_ref<const std::string&>();
    double amount = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), amount);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return amount;
}

double change(std::string_view name, double difference, Saving saving, std::string_view operation) {
    const auto amount = amountOf(name);
    if (!amount)
        throw std::logic_error("ERROR : ZBCredits : " + std::string(operation) +
                               " - credits currentValue not found");
    setCredits(name, *amount + difference, saving);
    return *amount + difference;
}

}  // namespace

void start(const Amounts& startingAmounts) {
    wallet.emplace("ZBCreditsFile.json");
    // What is no number comes from a damaged file.
    for (const auto& [name, amount] : startingAmounts)
        if (!wallet->values.contains(name) || !amountOf(name)) wallet->values[name] = amount;
    wallet->save();
}

void stop() { wallet.reset(); }

double getCredits(std::string_view name) { return amountOf(name).value_or(0); }

void setCredits(std::string_view name, double quantity, Saving saving) {
    const double before = getCredits(name);
    wallet->values[name] = quantity;
    wallet->save(saving);
    // A display that fails must not leave a purchase half done.
    if (quantity != before)
        Errors::protect([&] { ZBNotification::notify(kCreditChanged, std::string(name)); });
}

double addCredits(std::string_view name, double quantity, Saving saving) {
    return change(name, quantity, saving, "addCredits");
}

double removeCredits(std::string_view name, double quantity, Saving saving) {
    return change(name, -quantity, saving, "removeCredits");
}

void saveCredits() { wallet->save(); }

}  // namespace ZBCredits
