// Older product catalogue. Use zblibrary/economy/ZBProductsDB.h instead. This version doesn't count
// purchases, and consumable products never count as bought. Don't use it with the file of the game's
// database, where the newer catalogue has a table with the same name but other columns.
#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "zblibrary/economy/Product.h"
#include "zblibrary/storage/PersistentObjects.h"

namespace old::v1 {

class ZBProductsDB {
public:
    explicit ZBProductsDB(const std::filesystem::path& file);

    // Adds a product without saving it. `getProduct` and `getProductForId` search these products first, and
    // then the saved ones.
    void addNewProduct(Product product);
    // Adds a row for each product, even if the product already has one.
    void createDB(const std::vector<Product>& products);

    std::optional<Product> getProduct(std::string_view name) const;
    std::optional<Product> getProductForId(std::string_view productId) const;
    std::vector<std::string> getIAPProductsList() const;  // productIds of all saved products

    static void buyProduct(const Product& product, bool fromIAP = false);
    static bool alreadyBoughtProduct(const Product& product);
    static bool canBuyProductWithCredits(const Product& product);
    static int getPurchaseCount(const Product& product) { return alreadyBoughtProduct(product) ? 1 : 0; }

private:
    struct StoredProduct : Product {
        int id = 0;
    };

    PersistentObjects<StoredProduct> products_;
    std::map<std::string, Product, std::less<>> added_;
};

}  // namespace old::v1
