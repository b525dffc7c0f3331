#include "old/v1/ZBProductsDB.h"

#include <sqlite3.h>

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <utility>

#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/stores/ZBDB.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace old::v1 {

namespace {

void run(sqlite3* database, const std::string& sql, std::initializer_list<ZBDB::Value> values,
         const std::function<void(const ZBDB::Row&)>& read = {}) {
    sqlite3_stmt* prepared = nullptr;
    int result = sqlite3_prepare_v2(database, sql.c_str(), -1, &prepared, nullptr);
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> statement(prepared, sqlite3_finalize);
    int place = 0;
    if (result == SQLITE_OK) {
        for (const ZBDB::Value& value : values) value.bindTo(prepared, ++place);
        while ((result = sqlite3_step(prepared)) == SQLITE_ROW)
            if (read) read(ZBDB::Row(prepared));
    }
    if (result != SQLITE_DONE)
        throw std::runtime_error("ZBProductsDB: " + std::string(sqlite3_errmsg(database)));
}

std::optional<CreditList> creditsIn(const ZBDB::Row& row, const char* column) {
    const auto credits = parseJson(row.text(column));
    return credits && credits->is_array() ? std::optional(credits->get<CreditList>()) : std::nullopt;
}

bool isOwned(const CreditEntry& credit) { return ZBCredits::getCredits(credit.name) != 0; }
bool isAffordable(const CreditEntry& credit) { return ZBCredits::getCredits(credit.name) >= credit.quantity; }

}  // namespace

void ZBProductsDB::Close::operator()(sqlite3* database) const { sqlite3_close_v2(database); }

ZBProductsDB::ZBProductsDB(const std::filesystem::path& file) {
    sqlite3* opened = nullptr;
    sqlite3_open(file.c_str(), &opened);
    database_.reset(opened);
    ZBDB::distrust(opened);
    run(opened,
        "CREATE TABLE IF NOT EXISTS product (id INTEGER PRIMARY KEY, purchaseCredits CHAR, chargeCredits "
        "CHAR, productId CHAR, consumable CHAR, disableAnalytics CHAR, name CHAR)",
        {});
}
ZBProductsDB::~ZBProductsDB() = default;

void ZBProductsDB::addNewProduct(Product product) {
    std::string name = product.name;
    added_.insert_or_assign(std::move(name), std::move(product));
}

void ZBProductsDB::createDB(const std::vector<Product>& products) {
    for (const Product& product : products) {
        const std::string granted = toText(Json(product.purchaseCredits));
        const std::string charged = product.chargeCredits ? toText(Json(*product.chargeCredits)) : "";
        run(database_.get(),
            "INSERT INTO product (purchaseCredits, chargeCredits, productId, consumable, disableAnalytics, "
            "name) "
            "VALUES (?, nullif(?, ''), nullif(?, ''), ?, ?, ?)",
            {granted, charged, product.productId, product.consumable, product.disableAnalytics,
             product.name});
    }
}

std::vector<Product> ZBProductsDB::read(const char* condition, std::string_view value) const {
    std::vector<Product> products;
    run(database_.get(), std::string("SELECT * FROM product WHERE ") + condition + " ORDER BY id", {value},
        [&](const ZBDB::Row& row) {
            products.push_back({.name = row.text("name"),
                                .purchaseCredits = creditsIn(row, "purchaseCredits").value_or(CreditList{}),
                                .chargeCredits = creditsIn(row, "chargeCredits"),
                                .productId = row.text("productId"),
                                .consumable = row.flag("consumable"),
                                .disableAnalytics = row.flag("disableAnalytics")});
        });
    return products;
}

std::optional<Product> ZBProductsDB::getProduct(std::string_view name) const {
    if (const auto found = added_.find(name); found != added_.end()) return found->second;
    const auto products = read("name = ?", name);
    return products.empty() ? std::nullopt : std::optional(products.front());
}

std::optional<Product> ZBProductsDB::getProductForId(std::string_view productId) const {
    if (productId.empty()) return std::nullopt;
    for (const auto& [name, product] : added_)
        if (product.productId == productId) return product;
    const auto products = read("productId = ?", productId);
    return products.empty() ? std::nullopt : std::optional(products.front());
}

std::vector<std::string> ZBProductsDB::getIAPProductsList() const {
    std::vector<std::string> ids;
    for (const Product& product : read("productId <> ?", "")) ids.push_back(product.productId);
    return ids;
}

void ZBProductsDB::buyProduct(const Product& product, bool fromIAP) {
    const SavedTogether purchase;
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
