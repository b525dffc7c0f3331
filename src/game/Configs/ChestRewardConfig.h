// What a chest holds, by the content that the dig site's map gives it.
#pragma once

#include <string>
#include <string_view>

struct ChestReward {
    std::string_view credit;
    int amount = 1;
    std::string imageSheet;
    std::string imageName;
    std::string description;
};

// Null for an unknown content.
const ChestReward* chestReward(std::string_view content);
