#include "zblibrary/economy/ZBProductsDB.h"

#include "platform/Errors.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/stores/ZBDB.h"

namespace ZBProductsDB {

namespace {

// Nothing when the column is empty.
std::optional<CreditList> creditsIn(const ZBDB::Row& row, const char* column) {
    const Json credits = row.json(column);
    return credits.is_null() ? std::nullopt : std::optional(credits.get<CreditList>());
}

Product toProduct(const ZBDB::Row& row) {
    return {.name = row.text("name"),
            .purchaseCredits = creditsIn(row, "purchaseCredits").value_or(CreditList{}),
            .extraCredits = creditsIn(row, "extraCredits").value_or(CreditList{}),
            .chargeCredits = creditsIn(row, "chargeCredits"),
            .productId = row.text("productId"),
            .consumable = row.flag("consumable"),
            .disableAnalytics = row.flag("disableAnalytics")};
}

std::vector<Product> readAll() {
    std::vector<Product> products;
    ZBDB::forEach("SELECT * FROM product ORDER BY id DESC", {}, [&](const ZBDB::Row& row) {
        Errors::protect("reading a product", [&] { products.push_back(toProduct(row)); });
    });
    return products;  // of two with one name the first row comes last, and counts
}

std::optional<int> readCount(const std::string& product) {
    const auto counts = ZBDB::select(
        "SELECT purchaseCount FROM product WHERE name = ?",
        [](const ZBDB::Row& row) { return row.integer("purchaseCount"); }, product);
    return counts.empty() ? std::nullopt : std::optional(counts.front());
}

void writeCount(const std::string& product, int count) {
    ZBDB::run("UPDATE product SET purchaseCount = ? WHERE name = ?", count, product);
}

}  // namespace

void start() {
    ZBDB::run(
        "CREATE TABLE IF NOT EXISTS product (id INTEGER PRIMARY KEY, purchaseCredits CHAR, extraCredits "
        "CHAR, chargeCredits CHAR, productId CHAR, consumable CHAR, disableAnalytics CHAR, name CHAR, "
        "purchaseCount INTEGER)");
    ZBProducts::start(readAll(), {.read = readCount, .write = writeCount});
}

void createDB(const std::vector<Product>& products) {
    for (const Product& product : products) {
        ZBProducts::addNewProduct(product);  // a row lacks some fields, and its price may be an old one
        if (readCount(product.name)) continue;
        ZBDB::run("INSERT INTO product VALUES (NULL, ?, ?, ?, ?, ?, ?, ?, ?)", Json(product.purchaseCredits),
                  Json(product.extraCredits), product.chargeCredits ? Json(*product.chargeCredits) : Json(),
                  product.productId, product.consumable, product.disableAnalytics, product.name,
                  product.getPurchaseCount());
    }
}

}  // namespace ZBProductsDB
