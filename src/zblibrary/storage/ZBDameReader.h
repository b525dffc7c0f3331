// Reads the export of a level editor and ties its items to each other.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/Json.h"

struct DameItem {
    std::string linkId;  // empty: nothing can be linked to it
    Json values;         // the whole record
    std::vector<DameItem*> linksTo{};
    std::vector<DameItem*> linksFrom{};
};

// Can't be copied, because its items refer to each other.
struct DameLevel {
    DameLevel() = default;
    DameLevel(DameLevel&&) = default;
    DameLevel& operator=(DameLevel&&) = default;

    Json values;                                // the whole document, with what each layer says of itself
    std::vector<std::vector<DameItem>> layers;  // stay as long as they are
};

namespace ZBDameReader {

// A resource with `layers` of `items` and a list of `links` {from, to}. Throws when it isn't there; a link to
// an item that isn't there is left out.
DameLevel readFile(std::string_view path);

}  // namespace ZBDameReader
