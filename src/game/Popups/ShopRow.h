// One product in the shop popup: its picture, what one gets, the price and the way to buy it.
#pragma once

#include "game/Popups/ShopStyles.h"
#include "zblibrary/economy/Product.h"
#include "zblibrary/widgets/StyledText.h"

class ShopRow : public Group {
public:
    static constexpr Size kSize{233, 50};  // around its origin

protected:
    struct Params {
        const Product& product;
        const ButtonStyle& buyStyle;
        const TextStyle& priceStyle;
        double priceFromRight;
    };
    explicit ShopRow(const Params& params);

    virtual void buy() = 0;

    const Product product;
    StyledText& price;
};

// Paid with coins or diamonds. A player without enough is led to where they are sold.
class CellIGC : public ShopRow {
public:
    explicit CellIGC(const Product& product, const ButtonStyle& buyStyle = ShopStyles::button::BuyPopup);

private:
    void buy() override;
};

// Paid with money. The store's price may come later.
class CellIAP : public ShopRow {
public:
    explicit CellIAP(const Product& product);

private:
    void buy() override;
    void showPrice();

    Subscription priceSubscription_;
};
