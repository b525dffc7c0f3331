// The catalogue, and how often each product was bought and sold: kept in "ZBProductsFile.json". Buying here
// asks nobody and tells nobody; players buy through ZBShop.
#pragma once

#include <string_view>
#include <vector>

#include "zblibrary/economy/Product.h"

namespace ZBProducts {

void start(std::vector<Product> catalogue);
void stop();

// The catalogue's own record, or null.
const Product* getProduct(std::string_view name);
const Product* getProductForId(std::string_view productId);
std::vector<std::string> getIAPProductsList();  // store identifiers

// Replaces a product of the same name; for the rest of the run.
void addNewProduct(Product product);

enum class Payment { kCredits, kStore };

// Charges (unless the store did), grants and counts, so that a kill leaves all of it or nothing. A balance
// may fall below 0: the caller tests first.
void buyProduct(const Product& product, Payment payment = Payment::kCredits);

// Gives the price back and takes the goods back; a refund takes the bonus too.
void sellProduct(const Product& product);
void refundProduct(const Product& product);

// Grants alone: no charge and no count.
void purchaseCreditsForProduct(const Product& product);

}  // namespace ZBProducts
