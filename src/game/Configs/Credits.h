// Names of credits, which are amounts in the player's wallet. The names are stored in saved data and in the
// database: if a name changes, players lose the saved amount.
#pragma once

#include <string_view>

// While the amount of kCreditNoAds is above 0, the game shows no banners and interstitials.
inline constexpr std::string_view kCreditNoAds = "kCreditNoAds";
inline constexpr std::string_view kCreditCoins = "kCreditCoins";
inline constexpr std::string_view kCreditDiamonds = "kCreditDiamonds";
inline constexpr std::string_view kCreditEnergy = "kCreditEnergy";
inline constexpr std::string_view kCreditLife = "kCreditLife";  // the hero's health
inline constexpr std::string_view kCreditHints = "kCreditHints";
inline constexpr std::string_view kCreditPotion = "kCreditPotion";
inline constexpr std::string_view kCreditBomb = "kCreditBomb";
inline constexpr std::string_view kHurryCredit = "kHurryCredit";
inline constexpr std::string_view kVideoOfferManagerCredit = "kVideoOfferManagerCredit";
inline constexpr std::string_view kFacebookShareManagerCredit = "kFacebookShareManagerCredit";

inline constexpr std::string_view kCreditMaterialBone = "kCreditMaterialBone";
inline constexpr std::string_view kCreditMaterialCoal = "kCreditMaterialCoal";
inline constexpr std::string_view kCreditMaterialDwarfium = "kCreditMaterialDwarfium";
inline constexpr std::string_view kCreditMaterialFireGem = "kCreditMaterialFireGem";
inline constexpr std::string_view kCreditMaterialGold = "kCreditMaterialGold";
inline constexpr std::string_view kCreditMaterialHeavenstone = "kCreditMaterialHeavenstone";
inline constexpr std::string_view kCreditMaterialHorn = "kCreditMaterialHorn";
inline constexpr std::string_view kCreditMaterialIceGem = "kCreditMaterialIceGem";
inline constexpr std::string_view kCreditMaterialIron = "kCreditMaterialIron";
inline constexpr std::string_view kCreditMaterialLeather = "kCreditMaterialLeather";
inline constexpr std::string_view kCreditMaterialMythril = "kCreditMaterialMythril";
inline constexpr std::string_view kCreditMaterialScale = "kCreditMaterialScale";
inline constexpr std::string_view kCreditMaterialSilver = "kCreditMaterialSilver";
inline constexpr std::string_view kCreditMaterialTimestone = "kCreditMaterialTimestone";
