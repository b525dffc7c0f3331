#include "game/Configs/RecipesConfig.h"

#include <fmt/format.h>

#include "game/Configs/Credits.h"

namespace {

constexpr auto kCoal = kCreditMaterialCoal, kIron = kCreditMaterialIron, kSilver = kCreditMaterialSilver,
               kGold = kCreditMaterialGold, kDwarfium = kCreditMaterialDwarfium,
               kFireGem = kCreditMaterialFireGem, kIceGem = kCreditMaterialIceGem,
               kMythril = kCreditMaterialMythril, kHeavenstone = kCreditMaterialHeavenstone,
               kBone = kCreditMaterialBone, kLeather = kCreditMaterialLeather, kScale = kCreditMaterialScale,
               kHorn = kCreditMaterialHorn, kTimestone = kCreditMaterialTimestone;

struct Material {
    std::string_view credit;
    int amount;
};

struct Recipe {
    int blueprint;
    std::string_view grants;
    std::vector<Material> materials;
};

// BalanceTest checks these rules for each continent. They assume that the player has found all materials and
// recipes up to this continent:
// - The materials are enough for all recipes, so that the player can't get stuck.
// - Half of the materials aren't enough for all recipes, so that the player has to choose what to forge.
// - No recipe needs more than half of a material, except for the Rescue Machine.
// clang-format off
const Recipe kRecipes[] = {
    // Blueprints found on the continent Ismia
    {34, "kCreditBalloonUpgrade1", {{kCoal, 1}, {kLeather, 1}}},
    { 2, "kCreditPickExplorers",   {{kLeather, 1}}},
    {14, "kCreditWeaponIron",      {{kCoal, 8}, {kIron, 5}}},
    { 3, "kCreditPickIron",        {{kCoal, 12}, {kIron, 8}, {kLeather, 2}}},
    {35, "kCreditBalloonUpgrade2", {{kCoal, 25}, {kIron, 10}, {kLeather, 5}}},
    // Blueprints found on the continent Gitsis
    {16, "kCreditWeaponRitual",    {{kCoal, 6}, {kSilver, 5}, {kBone, 4}}},
    { 4, "kCreditPickFancy",       {{kIron, 6}, {kSilver, 12}, {kGold, 4}}},
    { 5, "kCreditPickGitsian",     {{kIron, 12}, {kSilver, 10}, {kGold, 5}, {kLeather, 2}}},
    {27, "kCreditArmorLeather",    {{kIron, 6}, {kLeather, 8}}},
    {15, "kCreditWeaponBone",      {{kIron, 8}, {kBone, 10}, {kHorn, 2}}},
    {17, "kCreditWeaponWarrior",   {{kCoal, 10}, {kIron, 14}, {kSilver, 12}, {kHorn, 5}}},
    {36, "kCreditBalloonUpgrade3", {{kCoal, 25}, {kSilver, 30}, {kGold, 10}, {kDwarfium, 8}}},
    // Blueprints found on the continent Kryos
    {19, "kCreditWeaponDwarfium",  {{kIron, 12}, {kDwarfium, 11}, {kLeather, 5}}},
    { 6, "kCreditPickHealing",     {{kSilver, 12}, {kGold, 6}, {kIceGem, 6}}},
    {28, "kCreditArmorSkeletal",   {{kIron, 10}, {kBone, 18}, {kLeather, 8}}},
    {18, "kCreditWeaponEmbers",    {{kCoal, 15}, {kIron, 8}, {kFireGem, 6}, {kHorn, 4}}},
    {29, "kCreditArmorDragon",     {{kGold, 6}, {kLeather, 12}, {kScale, 4}}},
    { 7, "kCreditPickIceAndFire",  {{kSilver, 12}, {kFireGem, 3}, {kIceGem, 8}}},
    { 8, "kCreditPickDarfium",     {{kIron, 12}, {kGold, 8}, {kDwarfium, 10}}},
    {37, "kCreditBalloonUpgrade4", {{kIron, 25}, {kGold, 14}, {kDwarfium, 12}, {kIceGem, 12}}},
    // Blueprints found on the continent Pyrrhia
    {30, "kCreditArmorMythril",    {{kSilver, 20}, {kMythril, 14}, {kLeather, 6}}},
    {20, "kCreditWeaponGlacial",   {{kSilver, 15}, {kIceGem, 12}, {kHorn, 8}}},
    {21, "kCreditWeaponSacred",    {{kSilver, 12}, {kHeavenstone, 3}, {kBone, 10}}},
    {10, "kCreditPickHadrian",     {{kCoal, 40}, {kDwarfium, 30}, {kFireGem, 18}, {kHeavenstone, 5}}},
    {23, "kCreditWeaponGorkins",   {{kIron, 20}, {kDwarfium, 15}, {kHorn, 14}}},
    {22, "kCreditWeaponGolden",    {{kCoal, 30}, {kGold, 25}, {kFireGem, 12}}},
    { 9, "kCreditPickLight",       {{kGold, 10}, {kIceGem, 12}, {kHeavenstone, 4}}},
    {31, "kCreditArmorDemon",      {{kCoal, 25}, {kFireGem, 10}, {kBone, 16}, {kHorn, 10}}},
    {38, "kCreditBalloonUpgrade5", {{kDwarfium, 25}, {kFireGem, 20}, {kMythril, 16}, {kHeavenstone, 8}}},
    // Blueprints found on the continent Aesis
    {33, "kCreditArmorDivine",     {{kGold, 12}, {kMythril, 12}, {kHeavenstone, 10}, {kScale, 8}}},
    {11, "kCreditPickVeryLucky",   {{kGold, 20}, {kFireGem, 12}, {kMythril, 15}}},
    {25, "kCreditWeaponHeavens",   {{kMythril, 10}, {kHeavenstone, 6}, {kHorn, 6}}},
    {12, "kCreditPickGods",        {{kIceGem, 14}, {kMythril, 18}, {kHeavenstone, 12}}},
    {24, "kCreditWeaponFrostfire", {{kFireGem, 12}, {kIceGem, 16}, {kMythril, 5}, {kScale, 8}}},
    {32, "kCreditArmorAeian",      {{kIceGem, 15}, {kMythril, 15}, {kLeather, 10}, {kScale, 25}}},
    {39, "kCreditFinalItem",       {{kIron, 20}, {kGold, 10}, {kDwarfium, 15}, {kTimestone, 5}}},
};
// clang-format on

}  // namespace

std::string blueprintProduct(int blueprint) { return fmt::format("kProductBluePrint{}", blueprint); }

std::vector<Product> blueprintProducts() {
    std::vector<Product> products;
    for (const Recipe& recipe : kRecipes) {
        CreditList price;
        for (const Material& material : recipe.materials)
            price.push_back({std::string(material.credit), double(material.amount)});
        // When the player starts to forge an item, its amount in the wallet changes from 0 to 1. So the
        // player can't forge the item twice.
        products.push_back({
            .name = blueprintProduct(recipe.blueprint),
            .purchaseCredits = {{std::string(recipe.grants), 1}},
            .chargeCredits = std::move(price),
        });
    }
    return products;
}
