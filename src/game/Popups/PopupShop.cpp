#include "game/Popups/PopupShop.h"

#include <algorithm>
#include <stdexcept>

#include "game/Configs/Credits.h"
#include "game/Popups/ShopRow.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

const struct Shelf {
    std::string_view credit;
    std::vector<std::string_view> products;
} kShelves[] = {
    {kCreditPotion, {"kProductHealthPotionPack1", "kProductHealthPotionPack2", "kProductHealthPotionPack3"}},
    {kCreditBomb, {"kProductBombPack1", "kProductBombPack2", "kProductBombPack3"}},
    {kCreditHints, {"kProductHintPack1", "kProductHintPack2", "kProductHintPack3"}},
    {kCreditEnergy, {"kProductEnergyPack1", "kProductEnergyPack2", "kProductEnergyPack3"}},
    {kCreditCoins,
     {"kProductCoinPackOfHardCurrency", "kProductCoinPack1", "kProductCoinPack2", "kProductCoinPack3"}},
    {kCreditDiamonds,
     {"kProductDiamondPack1", "kProductDiamondPack2", "kProductDiamondPack3", "kProductDiamondPack4"}},
};

constexpr double kHeightPerRow = 60;
constexpr double kFirstRow = 35;  // center of the first row, from the top of the box
constexpr double kRowStep = 55;

const Shelf& shelfOf(std::string_view credit) {
    const auto found = std::ranges::find(kShelves, credit, &Shelf::credit);
    if (found == std::end(kShelves)) throw std::invalid_argument("PopupShop: no product sells this credit");
    return *found;
}

PopupStyle shopStyle() {
    PopupStyle style = GeneralStylesheet::popup::Square;
    style.openSound = &kSFXButtonGeneric;
    return style;
}

Size sizeFor(std::string_view credit) {
    return {250, kHeightPerRow * static_cast<double>(shelfOf(credit).products.size())};
}

}  // namespace

PopupShop::PopupShop(ZBContentStack& stack, std::string_view credit)
    : BoxPopup(stack, {.style = shopStyle(), .size = sizeFor(credit)}) {
    double centerY = kFirstRow - sizeFor(credit).height / 2;
    for (const std::string_view productName : shelfOf(credit).products) {
        const Product* product = ZBProducts::getProduct(productName);
        if (!product) throw std::logic_error("PopupShop: a product is missing in the catalogue");
        ShopRow* row;
        if (product->productIsIAP())
            row = &panel.add<CellIAP>(*product);
        else if (credit == kCreditCoins)
            row = &panel.add<CellIGC>(*product, ShopStyles::button::BuyPopupBlue);
        else
            row = &panel.add<CellIGC>(*product);
        row->moveTo({0, centerY});
        centerY += kRowStep;
    }
    addCloseButton(0);
}
