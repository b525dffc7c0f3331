// The rewards in chests. The map of a dig site names the reward of each chest.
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

inline constexpr std::string_view kHintReward = "eyeball";

// The keys are the names of the rewards in the maps of the dig sites.
const std::map<std::string_view, ChestReward>& chestRewards();
const ChestReward* chestReward(std::string_view content);  // null if the name is unknown
