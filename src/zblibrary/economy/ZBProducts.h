// The catalogue, and how often each product was bought and sold: kept in "ZBProductsFile.json". Buying here
// asks nobody and tells nobody; players buy through ZBShop.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/economy/Product.h"

namespace ZBProducts {

// Another place for the counts of purchases, which the file keeps as well: for what that place doesn't know.
struct PurchaseCountStorage {
    Callback<std::optional<int>(const std::string& product)> read;
    Callback<void(const std::string& product, int count)> write;
};

void start(std::vector<Product> catalogue, PurchaseCountStorage countStorage = {});
void stop();

// The catalogue's own record, or null.
const Product* getProduct(std::string_view name);
const Product* getProductForId(std::string_view productId);
std::vector<std::string> getIAPProductsList();  // store identifiers
bool hasNonConsumableIAP();                     // is there anything to restore?

// Replaces a product of the same name; for the rest of the run.
void addNewProduct(Product product);

enum class Payment { kCredits, kStore };

// Charges (unless the store did), grants and counts, so that a kill leaves all of it or nothing. A balance
// may fall below 0: the caller tests first.
void buyProduct(Product product, Payment payment = Payment::kCredits, const std::string& purchaseToken = "");

bool wasDelivered(const std::string& purchaseToken);  // that purchase; see Transaction

// False while the disk refuses: what was bought last may be gone at the next start.
bool isSaved();

// Keeps an order of what a restore doesn't give again, to tell it from one that was paid before. Promotions
// are among that: they come and go between an order and its delivery, which may be the next start's. It is
// kept by its store identifier, with the number of orders that haven't ended; only the last one counts. False
// when the disk refuses.
bool recordOrder(const Product& ordered);
void cancelOrder(const std::string& productId);  // what was ordered before it counts again

// What that purchase brings: what was ordered so, or else the game's own product.
std::optional<Product> getOrderedProduct(const std::string& productId, const std::string& purchaseToken);

// Whether that purchase is paid and not delivered yet; without a token, whether it is ordered so.
bool isUndelivered(const std::string& productId, const std::string& purchaseToken);

// Gives the price back and takes the goods back; a refund takes the bonus too.
void sellProduct(Product product);
void refundProduct(Product product);

// Halves of a purchase, without its count.
void purchaseCreditsForProduct(Product product);
void chargeCreditsForProduct(Product product);

}  // namespace ZBProducts
