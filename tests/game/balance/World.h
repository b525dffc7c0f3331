// The game's real data as the balance tests see it: dig sites, equipment, blueprints.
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
    int cell;
};

struct Site {
    int number = 0;
    int continent = 0;
    int columns = 0;
    std::vector<BlockType> cells;
    std::vector<HiddenObject> hiddenObjects;

    // A map has a frame, so that a cell of its cave has all its neighbours.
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

// Relics that earn something together.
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
    std::vector<Forgeable> blueprints;  // in the order of their sites
    std::vector<Collection> collections;

    const Site& site(int number) const { return sites.at(number - 1); }
    Outfit firstOutfit() const { return {&items.at(1), &items.at(13), &items.at(26)}; }
};

// The credit of the one material that a block leaves behind; empty for all but ores and enemies.
std::string_view materialOf(BlockType block);

// What breaking every block of a site yields, chests included, by credit.
using Materials = std::map<std::string, double, std::less<>>;
void addMaterials(const Site& site, Materials& materials);

// What one block takes on average, criticals included.
double hitsFor(BlockType block, const Outfit& outfit);
double healthLostTo(BlockType block, const Outfit& outfit);

// How many pickups of each kind a block leaves on average.
std::map<CollectibleType, double> dropsOf(BlockType block, const Outfit& outfit);
