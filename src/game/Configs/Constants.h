// Names and numbers that all parts of the game share.
//
// The names of credits, settings and pickups stand in the players' files and in the database: changing a text
// orphans what is stored under it.
#pragma once

#include <optional>
#include <string_view>

#include "zblibrary/core/ZBNotification.h"

// Credits of the wallet.
inline constexpr std::string_view kCreditNoAds =
    "kCreditNoAds";  // no banners and interstitials while above 0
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

// Upgrades that the player buys level by level.
inline constexpr std::string_view kUpgradableBalloon = "kUpgradableBalloon";
inline constexpr std::string_view kUpgradableLife = "kUpgradableLife";
inline constexpr std::string_view kUpgradableEnergyAmount = "kUpgradableEnergyAmount";
inline constexpr std::string_view kUpgradableEnergyTime = "kUpgradableEnergyTime";

// Settings; their defaults stand in Configs/SettingsConfig.h.
inline constexpr std::string_view kSettingFirstPlay = "firstPlay";
inline constexpr std::string_view kSettingLowEnergyAlertShown = "kAlreadyShownLowEnergyAlert";
inline constexpr std::string_view kSettingEnergyForAction = "KEnergyForAction";  // cost of a reveal or a hit
inline constexpr std::string_view kSettingReviveTime = "kReviveTime";  // seconds; -1: nobody is dead
inline constexpr std::string_view kSettingDeathTime = "kDeathTime";
inline constexpr std::string_view kSettingNewLevelUnlocked = "kNewLevelUnlocked";  // a continent's number
inline constexpr std::string_view kSettingGameFinished = "kGameFinished";
inline constexpr std::string_view kSettingTutorialState = "kTutorialManagerCurrentState";
inline constexpr std::string_view kSettingTutorialPhases[] = {
    "kTutorialPhase0Completed", "kTutorialPhase1Completed", "kTutorialPhase2Completed",
    "kTutorialPhase3Completed", "kTutorialPhase4Completed", "kTutorialPhase5Completed",
    "kTutorialPhase6Completed"};

enum class WorkshopTab { kEquip, kForge, kRelics, kUpgrades, kShop };

// Requests to the screen that is showing. Those that tell of more than these types belong to their posters.
inline const Notification<> kDeactivateMultitouchNotification{"kDeactivateMultitouchNotification"};
inline const Notification<> kGoToWorldNotification{"kGoToWorldNotification"};
inline const Notification<> kGoToContinentNotification{"kGoToContinentNotification"};
inline const Notification<> kGoToDigSiteNotification{"kGoToDigSiteNotification"};
inline const Notification<std::optional<WorkshopTab>> kGoToWorkshopNotification{"kGoToWorkshopNotification"};
inline const Notification<> kGoToSettingsNotification{"kGoToSettingsNotification"};
inline const Notification<> kEnergyOfferNotification{"kEnergyOfferNotification"};  // too little to act

// For whoever changes the number of potions, bombs or hints otherwise than by a purchase.
inline const Notification<> kUpdateConsumablesAmount{"kUpdateConsumablesAmount"};
inline const Notification<std::string_view> kNotificationShowInterstitialBanner{
    "kNotificationShowInterstitialBanner"};  // the screen's key in the ads' configuration

inline const Notification<std::string_view> kShowShopPopupNotification{"showShopPopup"};  // the credit to buy

// The five continents in the order of the journey: Ismia, Gitsis, Kryos, Pyrrhia, Aesis.
inline constexpr std::string_view kContinents[] = {"kContinent1", "kContinent2", "kContinent3", "kContinent4",
                                                   "kContinent5"};

// Property "type" of a continent map's layers.
enum LayerType : int {
    kLayerType1 = 1,  // lava
    kLayerType2,      // grass
    kLayerType3,
    kLayerType4,  // water: nothing to reveal there
    kLayerType5,  // exploration: the house, the dig sites and the cell states below
    kLayerType6,  // magic
    kLayerType7,
};

// A continent map's cell, as its save file keeps it.
enum BlockState : int {
    kBlockStateIdle = 1,       // under fog
    kBlockStateEmpty,          // revealed, with nothing on it
    kBlockStateTarget,         // can be entered
    kBlockStateTargetNoItems,  // a dig site whose relics and blueprints are all found
};

// A dig site's cell, as its map and its save file keep it.
enum BlockType : int {
    kBlock2TypeEmpty = 0,
    kBlock2TypeEntrance = 3,
    kBlock2TypeWallMine,
    kBlock2TypeWallRuin,
    kBlock2TypeDirt,
    kBlock2TypeStone1,
    kBlock2TypeStone2,
    kBlock2TypeCoal,
    kBlock2TypeIron,
    kBlock2TypeSilver,
    kBlock2TypeGold,
    kBlock2TypeDwarfium,
    kBlock2TypeFiregem,
    kBlock2TypeIcegen,
    kBlock2TypeMythril,
    kBlock2TypeHeavenStone,
    kBlock2TypeTimestone,
    kBlock2TypeChest,
    kBlock2TypeBluePrint,
    kBlock2TypeEmptyOutside = 24,
    kBlock2TypeEnemy1,
    kBlock2TypeEnemy2,
    kBlock2TypeEnemy3,
    kBlock2TypeEnemy4,
    kBlock2TypeEnemy5,
    kBlock2TypeEnemy6,
    kBlock2TypeEnemy7,
    kBlock2TypeEnemy8,
};

// What bursts out of a broken block or a revealed cell; Configs/Collectibles.h names them.
enum CollectibleType : int {
    kCollectibleTypeEnergy,
    kCollectibleTypeCoin,
    kCollectibleTypeHeart,
    kCollectibleTypeExp,
    kCollectibleTypeBluePrint,
    kCollectibleTypeCoal,
    kCollectibleTypeIron,
    kCollectibleTypeSilver,
    kCollectibleTypeGold,
    kCollectibleTypeDwarfium,
    kCollectibleTypeFiregem,
    kCollectibleTypeIcegem,
    kCollectibleTypeMythril,
    kCollectibleTypeHeavenStone,
    kCollectibleTypeBone,
    kCollectibleTypeLeather,
    kCollectibleTypeScale,
    kCollectibleTypeHorn,
    kCollectibleTypeTimeStone,
};

inline constexpr double kChanceOfPlayerCriticalAttack = 0.35;
inline constexpr double kChanceOfEnemyCriticalAttack = 0.1;
inline constexpr int kBombDamageOnEnemies = 10;
inline constexpr int kPotionRecoverAmmount = 20;
inline constexpr double kPercentOfLifeToAnimatePotion = 0.2;

// What one pickup is worth.
inline constexpr int kEnergyForItem = 5;
inline constexpr int kLifeForItem = 1;
inline constexpr int kExperienceForItem = 1;
inline constexpr int kCoinForItem = 1;

// Centres the game's fonts on their line.
inline constexpr int textYOffset = 2;
