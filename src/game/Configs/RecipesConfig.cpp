#include "game/Configs/RecipesConfig.h"

#include <fmt/format.h>

#include "game/Configs/Collectibles.h"

namespace {

struct Recipe {
    int blueprint;
    std::string_view grants;
    int materials[14];  // in the forge's order, from kCollectibleTypeCoal on
};

// Materials never grow back. Up to any continent, all recipes together cost less than lies in the dig sites,
// so no order of forging is a dead end; half of what lies there is too little for all, so there is a choice.
// BalanceTest prints what a change does.
// clang-format off
constexpr Recipe kRecipes[] = {
    //                              coal iron silv gold dwar fire  ice myth heav bone leat scal horn time
    // Ismia
    {34, "kCreditBalloonUpgrade1",  {  1,   0,   0,   0,   0,   0,   0,   0,   0,   0,   1,   0,   0,   0}},
    { 2, "kCreditPickExplorers",    {  0,   0,   0,   0,   0,   0,   0,   0,   0,   0,   1,   0,   0,   0}},
    {14, "kCreditWeaponIron",       {  8,   5,   0,   0,   0,   0,   0,   0,   0,   0,   0,   0,   0,   0}},
    { 3, "kCreditPickIron",         { 12,   8,   0,   0,   0,   0,   0,   0,   0,   0,   2,   0,   0,   0}},
    {35, "kCreditBalloonUpgrade2",  { 25,  10,   0,   0,   0,   0,   0,   0,   0,   0,   5,   0,   0,   0}},
    // Gitsis
    {16, "kCreditWeaponRitual",     {  6,   0,   5,   0,   0,   0,   0,   0,   0,   4,   0,   0,   0,   0}},
    { 4, "kCreditPickFancy",        {  0,   6,  12,   4,   0,   0,   0,   0,   0,   0,   0,   0,   0,   0}},
    { 5, "kCreditPickGitsian",      {  0,  12,  10,   5,   0,   0,   0,   0,   0,   0,   2,   0,   0,   0}},
    {27, "kCreditArmorLeather",     {  0,   6,   0,   0,   0,   0,   0,   0,   0,   0,   8,   0,   0,   0}},
    {15, "kCreditWeaponBone",       {  0,   8,   0,   0,   0,   0,   0,   0,   0,  10,   0,   0,   2,   0}},
    {17, "kCreditWeaponWarrior",    { 10,  14,  12,   0,   0,   0,   0,   0,   0,   0,   0,   0,   5,   0}},
    {36, "kCreditBalloonUpgrade3",  { 25,   0,  30,  10,   8,   0,   0,   0,   0,   0,   0,   0,   0,   0}},
    // Kryos
    {19, "kCreditWeaponDwarfium",   {  0,  12,   0,   0,  11,   0,   0,   0,   0,   0,   5,   0,   0,   0}},
    { 6, "kCreditPickHealing",      {  0,   0,  12,   6,   0,   0,   6,   0,   0,   0,   0,   0,   0,   0}},
    {28, "kCreditArmorSkeletal",    {  0,  10,   0,   0,   0,   0,   0,   0,   0,  18,   8,   0,   0,   0}},
    {18, "kCreditWeaponEmbers",     { 15,   8,   0,   0,   0,   6,   0,   0,   0,   0,   0,   0,   4,   0}},
    {29, "kCreditArmorDragon",      {  0,   0,   0,   6,   0,   0,   0,   0,   0,   0,  12,   4,   0,   0}},
    { 7, "kCreditPickIceAndFire",   {  0,   0,  12,   0,   0,   3,   8,   0,   0,   0,   0,   0,   0,   0}},
    { 8, "kCreditPickDarfium",      {  0,  12,   0,   8,  10,   0,   0,   0,   0,   0,   0,   0,   0,   0}},
    {37, "kCreditBalloonUpgrade4",  {  0,  25,   0,  14,  12,   0,  12,   0,   0,   0,   0,   0,   0,   0}},
    // Pyrrhia
    {30, "kCreditArmorMythril",     {  0,   0,  20,   0,   0,   0,   0,  14,   0,   0,   6,   0,   0,   0}},
    {20, "kCreditWeaponGlacial",    {  0,   0,  15,   0,   0,   0,  12,   0,   0,   0,   0,   0,   8,   0}},
    {21, "kCreditWeaponSacred",     {  0,   0,  12,   0,   0,   0,   0,   0,   3,  10,   0,   0,   0,   0}},
    {10, "kCreditPickHadrian",      { 40,   0,   0,   0,  30,  18,   0,   0,   5,   0,   0,   0,   0,   0}},
    {23, "kCreditWeaponGorkins",    {  0,  20,   0,   0,  15,   0,   0,   0,   0,   0,   0,   0,  14,   0}},
    {22, "kCreditWeaponGolden",     { 30,   0,   0,  25,   0,  12,   0,   0,   0,   0,   0,   0,   0,   0}},
    { 9, "kCreditPickLight",        {  0,   0,   0,  10,   0,   0,  12,   0,   4,   0,   0,   0,   0,   0}},
    {31, "kCreditArmorDemon",       { 25,   0,   0,   0,   0,  10,   0,   0,   0,  16,   0,   0,  10,   0}},
    {38, "kCreditBalloonUpgrade5",  {  0,   0,   0,   0,  25,  20,   0,  16,   8,   0,   0,   0,   0,   0}},
    // Aesis
    {33, "kCreditArmorDivine",      {  0,   0,   0,  12,   0,   0,   0,  12,  10,   0,   0,   8,   0,   0}},
    {11, "kCreditPickVeryLucky",    {  0,   0,   0,  20,   0,  12,   0,  15,   0,   0,   0,   0,   0,   0}},
    {25, "kCreditWeaponHeavens",    {  0,   0,   0,   0,   0,   0,   0,  10,   6,   0,   0,   0,   6,   0}},
    {12, "kCreditPickGods",         {  0,   0,   0,   0,   0,   0,  14,  18,  12,   0,   0,   0,   0,   0}},
    {24, "kCreditWeaponFrostfire",  {  0,   0,   0,   0,   0,  12,  16,   5,   0,   0,   0,   8,   0,   0}},
    {32, "kCreditArmorAeian",       {  0,   0,   0,   0,   0,   0,  15,  15,   0,   0,  10,  25,   0,   0}},
    {39, "kCreditFinalItem",        {  0,  20,   0,  10,  15,   0,   0,   0,   0,   0,   0,   0,   0,   5}},
};
// clang-format on

}  // namespace

std::vector<Product> blueprintProducts() {
    std::vector<Product> products;
    for (const Recipe& recipe : kRecipes) {
        CreditList price;
        for (int i = 0; i < std::ssize(recipe.materials); ++i) {
            if (recipe.materials[i] == 0) continue;
            const CollectibleInfo& material = kCollectibles[kCollectibleTypeCoal + i];
            price.push_back({std::string(material.credit), double(recipe.materials[i])});
        }
        // Bought means owning the credit, so a game reset, which takes it, reopens the forge.
        products.push_back({
            .name = fmt::format("kProductBluePrint{}", recipe.blueprint),
            .purchaseCredits = {{std::string(recipe.grants), 1}},
            .chargeCredits = std::move(price),
        });
    }
    return products;
}
