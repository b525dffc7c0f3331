#include "zblibrary/economy/ZBProductsDB.h"

#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/storage/PersistentObjects.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ZBProductsDB {

namespace {

struct StoredProduct : Product {
    int id = 0;
    int purchaseCount = 0;
};
const PersistentObjects<StoredProduct> kProducts("product",
                                                 {{"purchaseCredits", &StoredProduct::purchaseCredits},
                                                  {"extraCredits", &StoredProduct::extraCredits},
                                                  {"chargeCredits", &StoredProduct::chargeCredits},
                                                  {"productId", &StoredProduct::productId},
                                                  {"consumable", &StoredProduct::consumable},
                                                  {"disableAnalytics", &StoredProduct::disableAnalytics},
                                                  {"name", &StoredProduct::name},
                                                  {"purchaseCount", &StoredProduct::purchaseCount}});

// Reads only the count of a row. So the count is available even if other columns are invalid.
struct Purchases {
    int id = 0;
    int count = 0;
};
const PersistentObjects<Purchases> kPurchases("product", {{"purchaseCount", &Purchases::count}});

std::optional<int> readCount(const std::string& product) {
    const auto rows = kPurchases.find("name = ?", product);
    return rows.empty() ? std::nullopt : std::optional(rows.front().count);
}

void writeCount(const std::string& product, int count) {
    for (const Purchases& row : kPurchases.find("name = ?", product))
        kPurchases.set(row.id, &Purchases::count, count);
}

}  // namespace

void start() {
    ZBDB::run(
        "CREATE TABLE IF NOT EXISTS product (id INTEGER PRIMARY KEY, purchaseCredits CHAR, extraCredits "
        "CHAR, chargeCredits CHAR, productId CHAR, consumable CHAR, disableAnalytics CHAR, name CHAR, "
        "purchaseCount INTEGER)");
    const auto rows = kProducts.find();
    // Several rows may have the same name. Then `readCount` uses the first row, but ZBProducts would keep the
    // last one. Pass the rows in reverse order, so that both use the first row.
    ZBProducts::start({rows.rbegin(), rows.rend()}, {.read = readCount, .write = writeCount});
}

void createDB(const std::vector<Product>& products) {
    const AtomicSave atomicSave;
    for (const Product& product : products) {
        // Also replace products that `start` has loaded from the table: the table lacks some fields and may
        // contain an old price.
        ZBProducts::addNewProduct(product);
        if (readCount(product.name)) continue;
        StoredProduct row{product, 0, product.getPurchaseCount()};
        kProducts.save(row);
    }
}

}  // namespace ZBProductsDB
