#include "zblibrary/economy/ZBProducts.h"

#include <algorithm>
#include <map>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/stores/StoredMap.h"
#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace {

constexpr const char* kFile = "ZBProductsFile.json";
constexpr const char* kTokens = "purchaseTokens";  // beside the products
constexpr const char* kOffers = "acceptedOffers";  // also; by store identifier

struct State {
    ZBProducts::PurchaseCounts purchases{};
    StoredMap counts{kFile};
    std::map<std::string, Product, std::less<>> catalogue{};
};

Service<State> state{"ZBProducts"};

int countOf(const std::string& product, const char* kind) {
    const Json& count = fieldIn(fieldIn(state->counts.values, product), kind);
    return count.is_number() ? static_cast<int>(std::clamp(count.get<double>(), 0.0, 1e9)) : 0;
}

const Json& offerFor(const std::string& productId) {
    return fieldIn(fieldIn(state->counts.values, kOffers), productId);
}

void setEntry(const std::string& name, const std::string& key, const Json& value) {
    Json& entry = state->counts.values[name];
    if (!entry.is_object()) entry = Json::object();
    entry[key] = value;
    state->counts.save();
}

void setPurchaseCount(const std::string& product, int count) {
    // In any case: the game's next version may count in another place.
    setEntry(product, "purchaseCount", count);
    state->purchases.write(product, count);
}

void add(const CreditList& credits) {
    for (const auto& [name, quantity] : credits) ZBCredits::addCredits(name, quantity);
}

void take(const CreditList& credits) {
    for (const auto& [name, quantity] : credits) ZBCredits::removeCredits(name, quantity);
}

// Entries of one credit count together.
bool owns(const CreditList& credits) {
    std::map<std::string, double> sums;
    for (const auto& [name, quantity] : credits) sums[name] += quantity;
    return std::ranges::all_of(sums,
                               [](auto& sum) { return ZBCredits::getCredits(sum.first) >= sum.second; });
}

std::optional<double> quantityIn(const CreditList& credits, std::string_view name) {
    const auto found = std::ranges::find(credits, name, &CreditEntry::name);
    return found == credits.end() ? std::nullopt : std::optional(found->quantity);
}

void takeBack(Product product, bool withExtra) {
    const SavedTogether sale;
    add(product.chargeCredits.value_or(CreditList{}));
    take(product.purchaseCredits);
    if (withExtra) take(product.extraCredits);
    setEntry(product.name, "sellingCount", countOf(product.name, "sellingCount") + 1);
}

}  // namespace

namespace ZBProducts {

void start(std::vector<Product> catalogue, PurchaseCounts counts) {
    state.emplace().purchases = std::move(counts);
    for (Product& product : catalogue) addNewProduct(std::move(product));
}

void stop() { state.reset(); }

const Product* getProduct(std::string_view name) {
    const auto found = state->catalogue.find(name);
    return found == state->catalogue.end() ? nullptr : &found->second;
}

const Product* getProductForId(std::string_view productId) {
    if (productId.empty()) return nullptr;
    for (const auto& [name, product] : state->catalogue)
        if (product.productId == productId) return &product;
    return nullptr;
}

std::vector<std::string> getIAPProductsList() {
    std::vector<std::string> ids;
    for (const auto& [name, product] : state->catalogue)
        if (product.productIsIAP()) ids.push_back(product.productId);
    return ids;
}

bool hasNonConsumableIAP() {
    return std::ranges::any_of(state->catalogue, [](const auto& entry) {
        return entry.second.productIsIAP() && !entry.second.consumable;
    });
}

void addNewProduct(Product product) {
    std::string name = product.name;
    state->catalogue.insert_or_assign(std::move(name), std::move(product));
}

void buyProduct(Product product, Payment payment, const std::string& purchaseToken) {
    // The store never tells again of what was paid with money.
    const SavedTogether purchase(payment == Payment::kStore ? Files::Durability::kDevice
                                                            : Files::Durability::kProcess);
    if (payment == Payment::kCredits) chargeCreditsForProduct(product);
    purchaseCreditsForProduct(product);
    if (!purchaseToken.empty()) setEntry(kTokens, purchaseToken, true);
    setPurchaseCount(product.name, product.getPurchaseCount() + 1);
}

bool wasDelivered(const std::string& purchaseToken) {
    return !fieldIn(fieldIn(state->counts.values, kTokens), purchaseToken).is_null();
}

bool isSaved() { return !ZBTableToFile::unwrittenContent(kFile); }

bool keepOffer(const Product& ordered) {
    if (!ordered.isOffer) {
        forgetOffer(ordered.productId);
        return true;
    }
    {
        const SavedTogether order(Files::Durability::kDevice);
        setEntry(kOffers, ordered.productId, ordered);
    }
    return isSaved();
}

void forgetOffer(const std::string& productId) {
    if (!offerFor(productId).is_null()) setEntry(kOffers, productId, nullptr);
}

std::optional<Product> getOrderedProduct(const std::string& productId) {
    std::optional<Product> ordered;
    if (const Json& offer = offerFor(productId); !offer.is_null())
        Errors::protect("reading an offer", [&] { ordered = offer.get<Product>(); });
    if (const Product* known = getProductForId(productId); known && !ordered) ordered = *known;
    return ordered;
}

void sellProduct(Product product) { takeBack(std::move(product), false); }
void refundProduct(Product product) { takeBack(std::move(product), true); }

void purchaseCreditsForProduct(Product product) {
    const SavedTogether grant;
    add(product.purchaseCredits);
    add(product.extraCredits);
}

void chargeCreditsForProduct(Product product) {
    const SavedTogether charge;
    take(product.chargeCredits.value_or(CreditList{}));
}

}  // namespace ZBProducts

bool Product::hasEnoughChargedCredits() const { return chargeCredits && owns(*chargeCredits); }
bool Product::hasPurchasedCredits() const { return owns(purchaseCredits); }
bool Product::hasExtraCredits() const { return owns(extraCredits); }
bool Product::hasAllItGranted() const {
    CreditList all = purchaseCredits;
    all.insert(all.end(), extraCredits.begin(), extraCredits.end());
    return owns(all);
}

bool Product::alreadyBoughtProduct() const {
    if (purchaseCredits.empty()) return getPurchaseCount() > 0;
    return std::ranges::all_of(purchaseCredits,
                               [](auto& credit) { return ZBCredits::getCredits(credit.name) != 0; });
}

bool Product::canBuyProductWithCredits() const {
    return (consumable || !alreadyBoughtProduct()) && hasEnoughChargedCredits();
}

std::optional<double> Product::quantityChargeCredit(std::string_view credit) const {
    return chargeCredits ? quantityIn(*chargeCredits, credit) : std::nullopt;
}

double Product::chargedCreditsOfType(std::string_view credit) const {
    return quantityChargeCredit(credit).value_or(0);
}

double Product::purchasedCreditsOfType(std::string_view credit) const {
    const auto quantity = quantityIn(purchaseCredits, credit);
    return quantity ? *quantity : quantityIn(extraCredits, credit).value_or(0);
}

int Product::getPurchaseCount() const {
    const auto& read = state->purchases.read;
    const std::optional<int> count = read ? read(name) : std::nullopt;
    return count ? *count : countOf(name, "purchaseCount");
}
void Product::resetPurchaseCount() const { setPurchaseCount(name, 0); }
