// Unlike today's catalogue in the database this one has seven columns, counts no purchase, and never takes a
// consumable product for bought. It needs a file of its own: a current catalogue has a table of the same
// name.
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

    // Products that are added here come before those of the file, and aren't kept.
    void addNewProduct(Product product);
    // Stores all of them again, however often it is called.
    void createDB(const std::vector<Product>& products);

    std::optional<Product> getProduct(std::string_view name) const;
    std::optional<Product> getProductForId(std::string_view productId) const;
    std::vector<std::string> getIAPProductsList() const;  // of the file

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
