// The player's equipment, blueprints and relics, as the game's database keeps them. Nothing is remembered
// here: every question reads the database, and every change is written at once.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/Player/DigEquipment.h"

struct Equip {
    enum class Type { kPick, kWeapon, kArmor };
    int id;
    Type type;
    std::string name;
    std::string description;
    std::string imageName;      // a frame of the general Tools-sheet
    std::string specialEffect;  // what it does beyond its power; often nothing
    int power;
    bool locked;  // until its blueprint has been forged
};

// What the hero wears.
struct Player {
    Equip pick;
    Equip weapon;
    Equip armor;
};

struct Blueprint {
    enum class CraftType { kEquip, kBalloon, kRescueMachine };
    int id;
    int equipId;          // for a balloon, its level
    int craftTime;        // seconds
    int minLevel;         // of the player
    std::string product;  // bought to start the forging; also the key of its clock
    CraftType craftType;
    bool available;  // found, and not claimed yet
};

struct RelicGroup {
    int id;
    std::string name;
    std::string rewardType;  // a credit
    int rewardAmount;
    bool completed;
    bool claimed;
};

struct Relic {
    int id;
    int groupId;
    std::string name;
    std::string description;
    std::string imageName;  // a frame of the general Relics-sheet
    bool collected;
};

// Lists come in the order of their ids. A change to something that doesn't exist does nothing.
namespace DBInfoManager {

Player getPlayer();
void savePlayerEquip(const Equip& equip);  // in place of what the hero wore of its type
std::vector<Equip> getAllEquips();
std::optional<Equip> getEquipById(int id);
void unlockEquip(int id);

// For trying things out: everything but what the hero begins with.
void unlockAllEquips();
void lockAllEquips();

// With all bonuses, for digging.
DigTool getDigTool(const Equip& equip);
DigEquipment getDigEquipment();  // what the hero wears

std::optional<Blueprint> getBlueprintById(int id);
std::optional<Blueprint> getBlueprintByProduct(std::string_view product);
std::vector<Blueprint> getAvailableBlueprints();
void setBlueprintAvailable(int id, bool available);
std::string getBlueprintItemName(const Blueprint& blueprint);

std::vector<RelicGroup> getAllRelicsGroups();
bool haveRelicsToClaim();  // a whole group of them
std::vector<Relic> getAllRelicsByGroup(int groupId);
std::optional<Relic> getRelicById(int id);

// Answers whether the relic completes its group.
bool setRelicCollected(int id);
bool setRelicGroupClaimed(int groupId);  // false when it was claimed already

}  // namespace DBInfoManager
