// A product that the player can buy with credits, in the app store, or in both ways. Credits are the amounts
// in the wallet (ZBCredits.h), such as coins.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Json.h"

struct CreditEntry {
    std::string name;
    double quantity = 0;

    bool operator==(const CreditEntry&) const = default;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(CreditEntry, name, quantity)
using CreditList = std::vector<CreditEntry>;

struct Product {
    std::string name;                         // key in the catalogue (ZBProducts.h)
    CreditList purchaseCredits;               // granted by every purchase
    CreditList extraCredits;                  // also granted; the player keeps them after selling the product
    std::optional<CreditList> chargeCredits;  // price; empty: free; nullopt: not sold for credits
    std::string productId;                    // identifier in the app store; empty if not sold there
    bool consumable = false;                  // can be bought repeatedly
    bool limitRestore = false;                // restoring doesn't deliver it twice to the same installation
    bool disableAnalytics = false;
    std::string imageName;       // icon: name of a frame in the game's sprite sheet for the shop
    std::string unitName;        // such as "coins"
    bool isPromotional = false;  // added by ZBPromo; stays in the catalogue until the game exits

    // Returns true if the player can pay the price in credits; false if the product isn't sold for credits.
    bool hasEnoughChargedCredits() const;
    // Return true if the player still has the credits that the product grants.
    bool hasPurchasedCredits() const;
    bool hasExtraCredits() const;
    bool hasAllGrantedCredits() const;  // `purchaseCredits` and `extraCredits`

    // Checks the wallet: returns true if the player has any amount except 0 of each credit in
    // `purchaseCredits`. Only if this list is empty, checks the number of purchases.
    bool alreadyBoughtProduct() const;
    bool canBuyProductWithCredits() const;
    bool productIsCreditPurchaseable() const { return chargeCredits.has_value(); }
    bool productIsIAP() const { return !productId.empty(); }

    // Returns how much of a credit, such as coins, the player pays; nullopt if it isn't part of the price.
    std::optional<double> quantityChargeCredit(std::string_view credit) const;

    double chargedCreditsOfType(std::string_view credit) const;  // the same, but 0 instead of nullopt

    // Returns how much of a credit, such as coins, the product grants: the amount in `purchaseCredits`, or
    // else the amount in `extraCredits`, but never their sum.
    double purchasedCreditsOfType(std::string_view credit) const;

    int getPurchaseCount() const;
    void resetPurchaseCount() const;
};
// The fields that ZBProducts saves with an order, to deliver the product later.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Product, name, purchaseCredits, extraCredits, productId,
                                                consumable, limitRestore, imageName, unitName)
