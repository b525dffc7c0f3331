// Something that can be bought: with credits, through the store of the build, or both.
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
    std::string name;                         // key in the catalogue
    CreditList purchaseCredits;               // granted with every purchase
    CreditList extraCredits;                  // a bonus on top; only a refund takes it back
    std::optional<CreditList> chargeCredits;  // the price; an empty one is free, none is not for credits
    std::string productId;                    // the store's identifier; empty when the store doesn't sell it
    bool consumable = false;                  // can be bought again and again
    bool limitRestore = false;                // a restore doesn't give it again
    bool disableAnalytics = false;
    std::string imageName;       // frame of the icon in a shop's row
    std::string unitName;        // "coins"
    bool isPromotional = false;  // sold by a promotion: the next start doesn't know it

    bool hasEnoughChargedCredits() const;
    bool hasPurchasedCredits() const;
    bool hasExtraCredits() const;
    bool hasAllGrantedCredits() const;  // both
    bool alreadyBoughtProduct() const;
    bool canBuyProductWithCredits() const;
    bool productIsCreditPurchaseable() const { return chargeCredits.has_value(); }
    bool productIsIAP() const { return !productId.empty(); }

    // Nothing when that credit is not part of the price.
    std::optional<double> quantityChargeCredit(std::string_view credit) const;

    // 0 when that credit is not part of it.
    double chargedCreditsOfType(std::string_view credit) const;
    double purchasedCreditsOfType(std::string_view credit) const;

    int getPurchaseCount() const;
    void resetPurchaseCount() const;
};
// What a delivery needs.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Product, name, purchaseCredits, extraCredits, productId,
                                                consumable, limitRestore, imageName, unitName)
