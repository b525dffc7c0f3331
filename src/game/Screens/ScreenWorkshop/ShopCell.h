// An item in the workshop's shop tab: its image, a description and the button to buy it.
#pragma once

#include <string>

#include "zblibrary/widgets/ButtonWidget.h"

class ShopCell : public Group {
public:
    static constexpr Size kSize{69, 193};

    struct Params {
        std::string imageName;
        std::string description;
        std::string buttonLabel = "Get";
        TouchAction onRelease;
    };
    explicit ShopCell(const Params& params);

protected:
    StyledText& description;
    ButtonWidget& buyButton;
};

// Sells the removal of banners and interstitials, which can be bought once.
class RemoveAdsCell : public ShopCell {
public:
    RemoveAdsCell();

private:
    void showPrice();
    void showBought(std::string_view text);

    StyledText& price_;
    Subscription priceSubscription_, purchaseSubscription_;
};
