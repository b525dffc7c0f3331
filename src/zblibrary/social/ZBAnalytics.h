// What players do, told to the maker. This build has no server to tell: every hit goes to the console.
#pragma once

#include <optional>
#include <string_view>

namespace ZBAnalytics {

void sendEventHit(std::string_view category, std::string_view action, std::string_view label = {},
                  std::optional<double> value = {});

}  // namespace ZBAnalytics
