#include "game/Configs/ProductsConfig.h"

#include <fmt/format.h>

#include "game/Configs/BuildSettings.h"
#include "game/Configs/Credits.h"
#include "game/Configs/RecipesConfig.h"

namespace {

struct Credits {
    std::string_view name{};
    double quantity = 0;
};

struct Goods {
    std::string_view name;
    Credits grants;
    Credits costs;                 // ignored if `store` is set
    std::string_view store{};      // if sold for real money: last part of the product's id in the app store
    std::string_view imageName{};  // frame of Shop-sheet, for a shop row
    std::string_view unit{};       // text after the amount in a shop row, such as "coins"
    bool consumable = true;
};

// The prices are based on these rates: 3 coins for 1 energy or 2 health; 1 diamond for 300 coins or 100
// energy.
// clang-format off
constexpr Goods kGoods[] = {
    {"kProductRemoveAds", {kCreditNoAds, 100}, {}, "removeads", {}, {}, false},

    {"kProductCoinPackOfHardCurrency", {kCreditCoins,   300}, {kCreditDiamonds, 1}, {}, "icon_coinpack1", "coins"},
    {"kProductCoinPack1",         {kCreditCoins,   3000}, {}, "softcurrency.pack1", "icon_coinpack2", "coins"},
    {"kProductCoinPack2",         {kCreditCoins,   7500}, {}, "softcurrency.pack2", "icon_coinpack3", "coins"},
    {"kProductCoinPack3",         {kCreditCoins,  15000}, {}, "softcurrency.pack3", "icon_coinpack4", "coins"},
    {"kProductDiamondPack1",      {kCreditDiamonds,  10}, {}, "hardcurrency.pack1", "icon_diamondpack1", "diamonds"},
    {"kProductDiamondPack2",      {kCreditDiamonds,  25}, {}, "hardcurrency.pack2", "icon_diamondpack2", "diamonds"},
    {"kProductDiamondPack3",      {kCreditDiamonds,  50}, {}, "hardcurrency.pack3", "icon_diamondpack3", "diamonds"},
    {"kProductDiamondPack4",      {kCreditDiamonds, 120}, {}, "hardcurrency.pack4", "icon_diamondpack4", "diamonds"},
    {"kProductiAPEnergyPack",     {kCreditEnergy,   500}, {}, "energy.pack1", "icon_energypack4", "energy"},

    {"kProductEnergyPack1",       {kCreditEnergy,  15}, {kCreditCoins,  45}, {}, "icon_energypack1", "energy"},
    {"kProductEnergyPack2",       {kCreditEnergy,  50}, {kCreditCoins, 150}, {}, "icon_energypack2", "energy"},
    {"kProductEnergyPack3",       {kCreditEnergy, 100}, {kCreditDiamonds, 1}, {}, "icon_energypack3", "energy"},
    {"kProductHealthPotionPack1", {kCreditPotion,  1}, {kCreditCoins,  30}, {}, "icon_healthpack1", "potion"},
    {"kProductHealthPotionPack2", {kCreditPotion,  5}, {kCreditCoins, 135}, {}, "icon_healthpack2", "potions"},
    {"kProductHealthPotionPack3", {kCreditPotion, 12}, {kCreditCoins, 300}, {}, "icon_healthpack3", "potions"},
    {"kProductBombPack1",         {kCreditBomb,    1}, {kCreditCoins,  30}, {}, "icon_bombpack1", "bomb"},
    {"kProductBombPack2",         {kCreditBomb,    5}, {kCreditCoins, 135}, {}, "icon_bombpack2", "bombs"},
    {"kProductBombPack3",         {kCreditBomb,   12}, {kCreditCoins, 300}, {}, "icon_bombpack3", "bombs"},
    {"kProductHintPack1",         {kCreditHints,   1}, {kCreditCoins,  50}, {}, "icon_eyepack1", "Seeing Eye"},
    {"kProductHintPack2",         {kCreditHints,   4}, {kCreditCoins, 180}, {}, "icon_eyepack2", "Seeing Eyes"},
    {"kProductHintPack3",         {kCreditHints,  10}, {kCreditCoins, 400}, {}, "icon_eyepack3", "Seeing Eyes"},

    // No shop row shows these products. Other code buys them, for example when the player pays to revive the
    // hero.
    {"kProductReviveNow",                   {}, {kCreditCoins, 60}},
    {"kProductHurryCraft",                  {kHurryCredit,    1}, {kCreditDiamonds, 1}},
    {"kProductIncentivizedOfferEnergyPack", {kCreditEnergy,  50}, {kVideoOfferManagerCredit, 1}},
    {"kProductFacebookShareEnergyPack",     {kCreditEnergy, 100}, {kFacebookShareManagerCredit, 1}},
};
// clang-format on

CreditList toCreditList(const Credits& credits) {
    if (credits.name.empty()) return {};
    return {{std::string(credits.name), credits.quantity}};
}

}  // namespace

std::vector<Product> productCatalogue() {
    std::vector<Product> catalogue = blueprintProducts();
    for (const Goods& goods : kGoods) {
        Product product{
            .name = std::string(goods.name),
            .purchaseCredits = toCreditList(goods.grants),
            .consumable = goods.consumable,
            .imageName = std::string(goods.imageName),
            .unitName = std::string(goods.unit),
        };
        if (goods.store.empty()) {
            product.chargeCredits = toCreditList(goods.costs);
        } else {
            product.productId = fmt::format("{}.iap.{}", kPackageIdentifier, goods.store);
        }
        catalogue.push_back(std::move(product));
    }
    return catalogue;
}
