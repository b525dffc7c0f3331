// The game's real dig sites, equipment, blueprints and relics, loaded for the balance tests.
#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/Player/DBInfoManager.h"
#include "game/World/GridConfiguration.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/economy/Product.h"

struct HiddenObject {
    CollectionObject::Type type;
    std::string content;
    int cell;  // index in Site::cells
};

struct Site {
    int number = 0;
    int continent = 0;
    int columns = 0;
    std::vector<BlockType> cells;  // row by row
    std::vector<HiddenObject> hiddenObjects;

    // Return the 4 or 8 neighbours of a cell inside the cave. They need no bounds check, because the edge of
    // a map is always outside of the cave.
    std::array<int, 4> sides(int cell) const { return {cell - columns, cell - 1, cell + 1, cell + columns}; }
    std::array<int, 8> around(int cell) const {
        return {cell - columns - 1, cell - columns,     cell - columns + 1, cell - 1,
                cell + 1,           cell + columns - 1, cell + columns,     cell + columns + 1};
    }
};

struct Item : Equip {
    DigTool tool;

    int powerAgainst(BlockType block) const { return tool.power + tool.bonusAgainst(block); }
};

struct Forgeable : Blueprint {
    int site = 0;
    int continent = 0;
    const Product* recipe = nullptr;
};

// Relics with one reward for finding all of them.
struct Collection {
    std::vector<int> relics;
    CreditEntry reward;
};

struct Outfit {
    const Item* pick = nullptr;
    const Item* weapon = nullptr;
    const Item* armor = nullptr;

    const Item*& slot(const Item& item) {
        return item.type == Equip::Type::kPick ? pick : item.type == Equip::Type::kWeapon ? weapon : armor;
    }
};

struct World {
    World();
    ~World();

    TemporaryFolder documents{Files::Folder::kDocuments};
    std::vector<Site> sites;  // site 1 first
    std::map<int, Item> items;
    std::vector<Forgeable> blueprints;  // sorted by site
    std::vector<Collection> collections;

    const Site& site(int number) const { return sites.at(number - 1); }
    Outfit firstOutfit() const { return {&items.at(1), &items.at(13), &items.at(26)}; }
};

// Returns the credit of the material that a block drops. Only ores and enemies drop one; otherwise empty.
std::string_view materialOf(BlockType block);

// Amounts by credit.
using Materials = std::map<std::string, double, std::less<>>;
// Adds the materials of all blocks of a site, and the contents of its chests.
void addMaterials(const Site& site, Materials& materials);

// Return the average number of hits to destroy a block, and the health that it costs. Both include critical
// hits.
double hitsFor(BlockType block, const Outfit& outfit);
double healthLostTo(BlockType block, const Outfit& outfit);

// Returns the average amount of each pickup type that a block drops.
std::map<CollectibleType, double> dropsOf(BlockType block, const Outfit& outfit);
