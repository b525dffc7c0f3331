// The product catalogue, with purchase and sale counts that are saved in "ZBProductsFile.json". Purchases by
// the player go through ZBShop, which checks the balance, shows dialogs and announces the purchase.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/economy/Product.h"

namespace ZBProducts {

// Optional second storage for purchase counts, such as the database. All counts are also saved in
// "ZBProductsFile.json". If `read` returns nullopt, the count in this file is used.
struct PurchaseCountStorage {
    Callback<std::optional<int>(const std::string& product)> read;
    Callback<void(const std::string& product, int count)> write;
};

void start(std::vector<Product> catalogue, PurchaseCountStorage countStorage = {});
void stop();

// Return null if the catalogue doesn't contain the product. A later call of `addNewProduct` can overwrite the
// product behind the pointer.
const Product* getProduct(std::string_view name);
const Product* getProductForId(std::string_view productId);

std::vector<std::string> getIAPProductsList();  // identifiers in the app store
bool hasNonConsumableIAP();                     // whether the game has products that can be restored

// Adds a product, or replaces the one with the same name. The change isn't saved.
void addNewProduct(Product product);

enum class Payment { kCredits, kStore };

// Charges the price (only with Payment::kCredits), adds `purchaseCredits` and `extraCredits` to the wallet,
// and counts the purchase, all atomically. Doesn't check the balance, which can fall below 0.
void buyProduct(Product product, Payment payment = Payment::kCredits, const std::string& purchaseToken = "");

// Returns true if the player has already received the store purchase with this token.
bool wasDelivered(const std::string& purchaseToken);

// Returns false while purchases aren't written to the file yet, for example because the disk is full. They
// may be lost when the game exits.
bool isSaved();

// Call this before you request a purchase from the store. Don't request the purchase if this returns false.
//
// If the product has `limitRestore`, saves the product as an order. Later, the order shows that the purchase
// is new and not restored.
bool recordOrder(const Product& ordered);
void cancelOrder(const std::string& productId);  // undoes the last `recordOrder` if it was for this productId

// Returns the product to deliver for a purchase: the product that `recordOrder` saved for this purchase, or
// else the product in the catalogue.
std::optional<Product> getOrderedProduct(const std::string& productId, const std::string& purchaseToken);

// Returns true if the player hasn't received this purchase yet. If the store sent no token, returns true if a
// saved order for the product wasn't delivered yet.
bool isUndelivered(const std::string& productId, const std::string& purchaseToken);

// Gives the price back to the player and removes `purchaseCredits` from the wallet. The player keeps
// `extraCredits`.
void sellProduct(Product product);
// Gives the price back to the player and removes `purchaseCredits` and `extraCredits`.
void refundProduct(Product product);

void purchaseCreditsForProduct(Product product);  // only grants the credits; doesn't count a purchase
void chargeCreditsForProduct(Product product);    // doesn't check the balance

}  // namespace ZBProducts
