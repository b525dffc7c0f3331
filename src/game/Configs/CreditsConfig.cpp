#include "game/Configs/CreditsConfig.h"

#include "game/Configs/Collectibles.h"
#include "game/Configs/RecipesConfig.h"

namespace {

ZBCredits::Amounts makeCredits() {
    ZBCredits::Amounts credits;
    for (const auto& [credit, amount] : std::initializer_list<std::pair<std::string_view, double>>{
             {kCreditNoAds, 0},
             {kCreditCoins, 0},
             {kCreditDiamonds, 2},
             {kCreditEnergy, 500},  // more than the maximum, so that new players can play longer
             {kCreditLife, 50},
             {kCreditHints, 0},
             {kCreditPotion, 0},
             {kCreditBomb, 0},
             {kVideoOfferManagerCredit, 3},
             {kFacebookShareManagerCredit, 1},

             // The equipment that the hero wears at first.
             {"kCreditPickOld", 1},
             {"kCreditWeaponClub", 1},
             {"kCreditArmorShirt", 1},
         })
        credits.emplace(credit, amount);
    for (const CollectibleInfo& material : kCollectibles)
        if (!material.credit.empty()) credits.emplace(material.credit, 0);
    // Items of the forge. Their amounts change from 0 to 1 when the player starts to forge them.
    for (const Product& product : blueprintProducts())
        for (const CreditEntry& made : product.purchaseCredits) credits.emplace(made.name, 0);
    return credits;
}

}  // namespace

const ZBCredits::Amounts& startingCredits() {
    static const ZBCredits::Amounts credits = makeCredits();
    return credits;
}
