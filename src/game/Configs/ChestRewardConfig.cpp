#include "game/Configs/ChestRewardConfig.h"

#include "game/Configs/Credits.h"
#include "game/Configs/Sheets.h"

const std::map<std::string_view, ChestReward>& chestRewards() {
    using namespace Sheets;
    static const std::map<std::string_view, ChestReward> rewards{
        {"diamond",
         {kCreditDiamonds, 1, rewardImageSheet, "one_diamond", "Inside the chest\nyou found\none diamond."}},
        {"coinsAmount1",
         {kCreditCoins, 10, rewardImageSheet, "coins_few", "Inside the chest\nyou found 10 coins."}},
        {"coinsAmount2",
         {kCreditCoins, 20, rewardImageSheet, "coins_more", "Inside the chest\nyou found 20 coins."}},
        {"coinsAmount3",
         {kCreditCoins, 30, rewardImageSheet, "coins_many", "Inside the chest\nyou found 30 coins."}},
        {kHintReward,
         {kCreditHints, 1, shopImageSheet, "icon_eyepack1", "Inside the chest\nyou found\none Seeing Eye."}},
        {"potion",
         {kCreditPotion, 1, shopImageSheet, "icon_healthpack1", "Inside the chest\nyou found 1 potion."}},
        {"dynamite",
         {kCreditBomb, 1, shopImageSheet, "icon_bombpack1", "Inside the chest\nyou found 1 bomb."}},
        {"timeStone",
         {kCreditMaterialTimestone, 1, rewardImageSheet, "time_stone",
          "Inside the chest\nyou found\na Time Stone."}},
    };
    return rewards;
}

const ChestReward* chestReward(std::string_view content) {
    const auto found = chestRewards().find(content);
    return found == chestRewards().end() ? nullptr : &found->second;
}
