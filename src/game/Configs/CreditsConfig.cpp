#include "game/Configs/CreditsConfig.h"

#include "game/Configs/Constants.h"

namespace {

ZBCredits::Amounts amounts(std::initializer_list<std::pair<std::string_view, double>> list) {
    return {list.begin(), list.end()};
}

}  // namespace

const ZBCredits::Amounts& startingCredits() {
    static const ZBCredits::Amounts credits = amounts({
        {kCreditNoAds, 0},
        {kCreditCoins, 0},
        {kCreditDiamonds, 2},
        {kCreditEnergy, 500},  // more than the first maximum: the first evening is free
        {kCreditLife, 50},
        {kCreditHints, 0},
        {kCreditPotion, 0},
        {kCreditBomb, 0},
        {kVideoOfferManagerCredit, 3},
        {kFacebookShareManagerCredit, 1},

        {kCreditMaterialBone, 0},
        {kCreditMaterialCoal, 0},
        {kCreditMaterialDwarfium, 0},
        {kCreditMaterialFireGem, 0},
        {kCreditMaterialGold, 0},
        {kCreditMaterialHeavenstone, 0},
        {kCreditMaterialHorn, 0},
        {kCreditMaterialIceGem, 0},
        {kCreditMaterialIron, 0},
        {kCreditMaterialLeather, 0},
        {kCreditMaterialMythril, 0},
        {kCreditMaterialScale, 0},
        {kCreditMaterialSilver, 0},
        {kCreditMaterialTimestone, 0},

        // Equipment, balloons and the final item: 1 from the start of their forging on.
        {"kCreditPickOld", 1},
        {"kCreditPickExplorers", 0},
        {"kCreditPickIron", 0},
        {"kCreditPickFancy", 0},
        {"kCreditPickGitsian", 0},
        {"kCreditPickHealing", 0},
        {"kCreditPickIceAndFire", 0},
        {"kCreditPickDarfium", 0},
        {"kCreditPickLight", 0},
        {"kCreditPickHadrian", 0},
        {"kCreditPickVeryLucky", 0},
        {"kCreditPickGods", 0},
        {"kCreditWeaponClub", 1},
        {"kCreditWeaponIron", 0},
        {"kCreditWeaponBone", 0},
        {"kCreditWeaponRitual", 0},
        {"kCreditWeaponWarrior", 0},
        {"kCreditWeaponEmbers", 0},
        {"kCreditWeaponDwarfium", 0},
        {"kCreditWeaponGlacial", 0},
        {"kCreditWeaponSacred", 0},
        {"kCreditWeaponGolden", 0},
        {"kCreditWeaponGorkins", 0},
        {"kCreditWeaponFrostfire", 0},
        {"kCreditWeaponHeavens", 0},
        {"kCreditArmorShirt", 1},
        {"kCreditArmorLeather", 0},
        {"kCreditArmorSkeletal", 0},
        {"kCreditArmorDragon", 0},
        {"kCreditArmorMythril", 0},
        {"kCreditArmorDemon", 0},
        {"kCreditArmorAeian", 0},
        {"kCreditArmorDivine", 0},
        {"kCreditBalloonUpgrade1", 0},
        {"kCreditBalloonUpgrade2", 0},
        {"kCreditBalloonUpgrade3", 0},
        {"kCreditBalloonUpgrade4", 0},
        {"kCreditBalloonUpgrade5", 0},
        {"kCreditFinalItem", 0},
    });
    return credits;
}
