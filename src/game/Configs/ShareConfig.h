// What a player's post about the game says on the social network.
#pragma once

#include <string_view>

#include "game/Configs/BuildSettings.h"

struct ShareInfo {
    std::string_view name;
    std::string_view caption;
    std::string_view link;
    std::string_view description;
};

inline constexpr ShareInfo kShareInfo{
    .name = "Rubblewick",
    .caption = "Free Game for iPhone, iPad and Android",
    .link = kShareLink,
    .description =
        "I am playing Rubblewick! Come and give it a try! Available for FREE on the App Store and on Google "
        "Play.",
};
