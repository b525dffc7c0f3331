// Reads a level that the level editor has exported. Items that are linked in the editor get pointers to each
// other.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/Json.h"

struct DameItem {
    std::string linkId;  // the item's id in the links of the level; empty if it has none
    Json values;         // all fields of the item
    std::vector<DameItem*> linksTo{};
    std::vector<DameItem*> linksFrom{};
};

// Not copyable, because the items contain pointers to each other.
struct DameLevel {
    DameLevel() = default;
    DameLevel(DameLevel&&) = default;
    DameLevel& operator=(DameLevel&&) = default;

    Json values;                                // the whole document, including the properties of the layers
    std::vector<std::vector<DameItem>> layers;  // don't add or remove items: other items point to them
};

namespace ZBDameReader {

// Reads a JSON resource. Its `layers` contain `items`, and each of its `links` connects two items. Links to
// missing items are ignored. Throws if the file can't be read.
DameLevel readFile(std::string_view path);

}  // namespace ZBDameReader
