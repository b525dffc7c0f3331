#include "zblibrary/economy/ZBProducts.h"

#include <algorithm>
#include <map>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/storage/StoredMap.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

constexpr const char* kFile = "ZBProductsFile.json";
// Keys in the file. All other keys there are names of products.
constexpr const char* kTokens = "purchaseTokens";
constexpr const char* kOrders = "acceptedOffers";  // orders by productId
// Key in a saved order: number of orders for this product that aren't delivered yet.
constexpr const char* kOpenOrders = "openOrders";

using Catalogue = std::map<std::string, Product, std::less<>>;

struct State {
    ZBProducts::PurchaseCountStorage countStorage{};
    StoredMap savedData{kFile};
    Catalogue catalogue{};
    Catalogue ownCatalogue{};  // without products from ZBPromo
    // The productId of the last recorded order, and the previous order for this product. `cancelOrder`
    // restores the previous order.
    std::pair<std::string, Json> replacedOrder{};
};

Service<State> state{"ZBProducts"};

int countIn(const Json& entry, const char* kind) {
    const Json& count = fieldIn(entry, kind);
    return count.is_number() ? static_cast<int>(std::clamp(count.get<double>(), 0.0, 1e9)) : 0;
}

int countOf(const std::string& product, const char* kind) {
    return countIn(fieldIn(state->savedData.values, product), kind);
}

const Product* findForId(const Catalogue& catalogue, std::string_view productId) {
    if (productId.empty()) return nullptr;
    for (const auto& [name, product] : catalogue)
        if (product.productId == productId) return &product;
    return nullptr;
}

const Json& orderFor(const std::string& productId) {
    return fieldIn(fieldIn(state->savedData.values, kOrders), productId);
}

void setEntry(const std::string& name, const std::string& key, const Json& value) {
    Json& entry = state->savedData.values[name];
    if (!entry.is_object()) entry = Json::object();
    entry[key] = value;
    state->savedData.save();
}

void endOrder(const Product& delivered) {
    Json order = orderFor(delivered.productId);
    const int open = countIn(order, kOpenOrders);
    if (open == 0) return;
    // The store sells a one-time product only once, so this purchase closes all of its open orders.
    order[kOpenOrders] = delivered.consumable ? open - 1 : 0;
    setEntry(kOrders, delivered.productId, order);
}

void setPurchaseCount(const std::string& product, int count) {
    // Save the count in `kFile`, too: `countStorage` may lack this product, and a later version of the game
    // may use another storage.
    setEntry(product, "purchaseCount", count);
    state->countStorage.write(product, count);
}

void addCredits(const CreditList& credits) {
    for (const auto& [name, quantity] : credits) ZBCredits::addCredits(name, quantity);
}

void removeCredits(const CreditList& credits) {
    for (const auto& [name, quantity] : credits) ZBCredits::removeCredits(name, quantity);
}

// Returns true if the wallet contains at least these amounts. Entries with the same name are added up first.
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

void reversePurchase(Product product, bool includeExtra) {
    const AtomicSave atomicSave;
    addCredits(product.chargeCredits.value_or(CreditList{}));
    removeCredits(product.purchaseCredits);
    if (includeExtra) removeCredits(product.extraCredits);
    setEntry(product.name, "sellingCount", countOf(product.name, "sellingCount") + 1);
}

}  // namespace

namespace ZBProducts {

void start(std::vector<Product> catalogue, PurchaseCountStorage countStorage) {
    state.emplace().countStorage = std::move(countStorage);
    for (Product& product : catalogue) addNewProduct(std::move(product));
}

void stop() { state.reset(); }

const Product* getProduct(std::string_view name) {
    const auto found = state->catalogue.find(name);
    return found == state->catalogue.end() ? nullptr : &found->second;
}

const Product* getProductForId(std::string_view productId) { return findForId(state->catalogue, productId); }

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
    if (!product.isPromotional) state->ownCatalogue.insert_or_assign(name, product);
    state->catalogue.insert_or_assign(std::move(name), std::move(product));
}

void buyProduct(Product product, Payment payment, const std::string& purchaseToken) {
    // Purchases from the store must survive a power failure: the store doesn't report saved purchases again.
    const AtomicSave atomicSave(payment == Payment::kStore ? Files::Durability::kFsync
                                                           : Files::Durability::kStartSync);
    if (payment == Payment::kCredits) chargeCreditsForProduct(product);
    purchaseCreditsForProduct(product);
    if (payment == Payment::kStore && !wasDelivered(purchaseToken)) endOrder(product);
    if (!purchaseToken.empty()) setEntry(kTokens, purchaseToken, true);
    setPurchaseCount(product.name, product.getPurchaseCount() + 1);
}

bool wasDelivered(const std::string& purchaseToken) {
    return !fieldIn(fieldIn(state->savedData.values, kTokens), purchaseToken).is_null();
}

bool isSaved() { return !ZBTableToFile::unwrittenContent(kFile); }

bool recordOrder(const Product& ordered) {
    const std::string& id = ordered.productId;
    state->replacedOrder = {id, orderFor(id)};
    const int open = countIn(orderFor(id), kOpenOrders);
    if (!ordered.limitRestore && open == 0) return true;
    Json order;  // saving a null order deletes the previous order for this productId
    if (ordered.limitRestore) {
        order = ordered;
        order[kOpenOrders] = open + 1;
    }
    {
        const AtomicSave atomicSave(Files::Durability::kFsync);
        setEntry(kOrders, id, order);
    }
    if (isSaved()) return true;
    cancelOrder(id);
    return false;
}

void cancelOrder(const std::string& productId) {
    const auto& [id, previous] = state->replacedOrder;
    if (id == productId && orderFor(id) != previous) setEntry(kOrders, id, previous);
}

std::optional<Product> getOrderedProduct(const std::string& productId, const std::string& purchaseToken) {
    const Product* known = findForId(state->ownCatalogue, productId);
    const Json& order = orderFor(productId);
    const bool isOrdered = countIn(order, kOpenOrders) > 0 && !wasDelivered(purchaseToken);
    // A product that isn't in the game's own catalogue comes from a promotion. Then use the saved order, even
    // if it was already delivered, because the store may report the purchase again.
    if (isOrdered || (!known && !order.is_null())) {
        std::optional<Product> ordered;
        if (Errors::protect("reading an order", [&] { ordered = order.get<Product>(); })) return ordered;
    }
    if (!known) known = getProductForId(productId);
    return known ? std::optional(*known) : std::nullopt;
}

bool isUndelivered(const std::string& productId, const std::string& purchaseToken) {
    return purchaseToken.empty() ? countIn(orderFor(productId), kOpenOrders) > 0
                                 : !wasDelivered(purchaseToken);
}

void sellProduct(Product product) { reversePurchase(std::move(product), false); }
void refundProduct(Product product) { reversePurchase(std::move(product), true); }

void purchaseCreditsForProduct(Product product) {
    const AtomicSave atomicSave;
    addCredits(product.purchaseCredits);
    addCredits(product.extraCredits);
}

void chargeCreditsForProduct(Product product) {
    const AtomicSave atomicSave;
    removeCredits(product.chargeCredits.value_or(CreditList{}));
}

}  // namespace ZBProducts

bool Product::hasEnoughChargedCredits() const { return chargeCredits && owns(*chargeCredits); }
bool Product::hasPurchasedCredits() const { return owns(purchaseCredits); }
bool Product::hasExtraCredits() const { return owns(extraCredits); }
bool Product::hasAllGrantedCredits() const {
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
    const auto& read = state->countStorage.read;
    const std::optional<int> count = read ? read(name) : std::nullopt;
    return count ? *count : countOf(name, "purchaseCount");
}
void Product::resetPurchaseCount() const { setPurchaseCount(name, 0); }
