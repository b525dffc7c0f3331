// A row of the shop popup: the product's image, the amount, the price and the button to buy it.
#pragma once

#include "game/Popups/ShopStyles.h"
#include "zblibrary/economy/Product.h"
#include "zblibrary/widgets/StyledText.h"

class ShopRow : public Group {
public:
    static constexpr Size kSize{233, 50};  // the centre of the row is at the origin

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

// A product for coins or diamonds. If the player doesn't have enough of them, the button opens the shop where
// they can buy more.
class CellIGC : public ShopRow {
public:
    explicit CellIGC(const Product& product, const ButtonStyle& buyStyle = ShopStyles::button::BuyPopup);

private:
    void buy() override;
};

// A product for real money. The price appears as soon as the app store has sent it.
class CellIAP : public ShopRow {
public:
    explicit CellIAP(const Product& product);

private:
    void buy() override;
    void showPrice();

    Subscription priceSubscription_;
};
