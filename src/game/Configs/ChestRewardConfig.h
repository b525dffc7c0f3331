// What a chest holds, by the content that the dig site's map gives it.
#pragma once

#include <map>
#include <string>
#include <string_view>

struct ChestReward {
    std::string_view credit;
    int amount = 1;
    std::string imageSheet;
    std::string imageName;
    std::string description;
};

inline constexpr std::string_view kHintChest = "eyeball";

const std::map<std::string_view, ChestReward>& chestRewards();  // by content
const ChestReward* chestReward(std::string_view content);       // null for an unknown one
