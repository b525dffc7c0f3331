// A product that the player buys with credits (amounts in the wallet, see ZBCredits), in the app store, or
// both.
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
    std::string name;            // key in the catalogue
    CreditList purchaseCredits;  // granted by every purchase
    CreditList extraCredits;     // also granted; `refundProduct` removes them, `sellProduct` doesn't
    std::optional<CreditList> chargeCredits;  // price; empty: free; nullopt: not sold for credits
    std::string productId;                    // identifier in the app store; empty if not sold there
    bool consumable = false;                  // can be bought repeatedly
    bool limitRestore = false;                // restoring doesn't deliver it twice to the same installation
    bool disableAnalytics = false;
    std::string imageName;       // frame name of the icon in the shop
    std::string unitName;        // such as "coins"
    bool isPromotional = false;  // added by ZBPromo; stays in the catalogue until the game exits

    // Return true if the wallet contains at least the amounts in these lists:
    bool hasEnoughChargedCredits() const;  // `chargeCredits`; false if the product isn't sold for credits
    bool hasPurchasedCredits() const;      // `purchaseCredits`
    bool hasExtraCredits() const;          // `extraCredits`
    bool hasAllGrantedCredits() const;     // `purchaseCredits` and `extraCredits` together

    // Returns true if the player has an amount other than 0 of each credit in `purchaseCredits`, even if they
    // got it in another way. If `purchaseCredits` is empty, returns true if the purchase count is above 0.
    bool alreadyBoughtProduct() const;
    bool canBuyProductWithCredits() const;
    bool productIsCreditPurchaseable() const { return chargeCredits.has_value(); }
    bool productIsIAP() const { return !productId.empty(); }

    // Returns nullopt if the credit isn't part of the price.
    std::optional<double> quantityChargeCredit(std::string_view credit) const;

    // Returns the amount of the credit in the price, or 0.
    double chargedCreditsOfType(std::string_view credit) const;

    // Returns how much of a credit, such as coins, the product grants. Only uses `extraCredits` if the credit
    // isn't in `purchaseCredits`.
    double purchasedCreditsOfType(std::string_view credit) const;

    int getPurchaseCount() const;
    void resetPurchaseCount() const;
};
// The fields that ZBProducts saves with an order, to deliver the product later.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Product, name, purchaseCredits, extraCredits, productId,
                                                consumable, limitRestore, imageName, unitName)
