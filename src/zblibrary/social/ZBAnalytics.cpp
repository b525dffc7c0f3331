#include "zblibrary/social/ZBAnalytics.h"

#include <fmt/format.h>

void ZBAnalytics::sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                               std::optional<double> value) {
    fmt::print("ZBAnalytics :: debug :: Sending event hit \t{}\t{}\t{}\t{}\n", category, action, label,
               value ? fmt::to_string(*value) : "");
}
