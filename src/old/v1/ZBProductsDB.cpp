#include "old/v1/ZBProductsDB.h"

#include <algorithm>
#include <utility>

#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace old::v1 {

namespace {

bool isOwned(const CreditEntry& credit) { return ZBCredits::getCredits(credit.name) != 0; }
bool isAffordable(const CreditEntry& credit) { return ZBCredits::getCredits(credit.name) >= credit.quantity; }

ZBDB::Connection openWithTable(const std::filesystem::path& file) {
    ZBDB::Connection database = ZBDB::establish_connection(file);
    ZBDB::execute(
        "CREATE TABLE IF NOT EXISTS product (id INTEGER PRIMARY KEY, purchaseCredits CHAR, chargeCredits "
        "CHAR, productId CHAR, consumable CHAR, disableAnalytics CHAR, name CHAR)",
        {}, database);
    return database;
}

template <class Products>
std::optional<Product> firstOf(const Products& products) {
    return products.empty() ? std::nullopt : std::optional<Product>(products.front());
}

}  // namespace

ZBProductsDB::ZBProductsDB(const std::filesystem::path& file)
    : products_("product",
                {{"purchaseCredits", &StoredProduct::purchaseCredits},
                 {"chargeCredits", &StoredProduct::chargeCredits},
                 {"productId", &StoredProduct::productId},
                 {"consumable", &StoredProduct::consumable},
                 {"disableAnalytics", &StoredProduct::disableAnalytics},
                 {"name", &StoredProduct::name}},
                {.connection = [connection = openWithTable(file)] { return connection; }}) {}

void ZBProductsDB::addNewProduct(Product product) {
    std::string name = product.name;
    added_.insert_or_assign(std::move(name), std::move(product));
}

void ZBProductsDB::createDB(const std::vector<Product>& products) {
    for (const Product& product : products) {
        StoredProduct row{product};
        products_.save(row);
    }
}

std::optional<Product> ZBProductsDB::getProduct(std::string_view name) const {
    if (const auto found = added_.find(name); found != added_.end()) return found->second;
    return firstOf(products_.find("name = ?", name));
}

std::optional<Product> ZBProductsDB::getProductForId(std::string_view productId) const {
    if (productId.empty()) return std::nullopt;
    for (const auto& [name, product] : added_)
        if (product.productId == productId) return product;
    return firstOf(products_.find("productId = ?", productId));
}

std::vector<std::string> ZBProductsDB::getIAPProductsList() const {
    std::vector<std::string> ids;
    for (const StoredProduct& product : products_.find("productId <> ''")) ids.push_back(product.productId);
    return ids;
}

void ZBProductsDB::buyProduct(const Product& product, bool fromIAP) {
    const AtomicSave atomicSave;
    if (!fromIAP && product.chargeCredits)
        for (const CreditEntry& credit : *product.chargeCredits)
            ZBCredits::removeCredits(credit.name, credit.quantity);
    for (const CreditEntry& credit : product.purchaseCredits)
        ZBCredits::addCredits(credit.name, credit.quantity);
}

bool ZBProductsDB::alreadyBoughtProduct(const Product& product) {
    return !product.consumable && std::ranges::all_of(product.purchaseCredits, isOwned);
}

bool ZBProductsDB::canBuyProductWithCredits(const Product& product) {
    return !alreadyBoughtProduct(product) && product.chargeCredits &&
           std::ranges::all_of(*product.chargeCredits, isAffordable);
}

}  // namespace old::v1
