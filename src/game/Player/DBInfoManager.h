// The player's equipment, blueprints and relics in the game's database. Nothing is cached: each call reads or
// writes the database.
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
    std::string imageName;      // frame of Tools-sheet
    std::string specialEffect;  // description of an effect besides `power`; often empty
    int power;
    bool locked;  // true until the player has forged and claimed the item
};

// The equipment that the hero wears.
struct Player {
    Equip pick;
    Equip weapon;
    Equip armor;
};

struct Blueprint {
    enum class CraftType { kEquip, kBalloon, kRescueMachine };
    int id;
    int equipId;          // id of the crafted `Equip`; for a balloon, the balloon's level
    int craftTime;        // seconds
    int minLevel;         // required level of the player
    std::string product;  // name of the product that the player buys with materials to start forging
    CraftType craftType;
    // True after the player has found the blueprint, and false again after they have claimed the item. Only
    // the blueprint of the Rescue Machine stays available.
    bool available;
};

struct RelicGroup {
    int id;
    std::string name;
    std::string rewardType;  // kCreditCoins or kCreditDiamonds
    int rewardAmount;
    bool completed;
    bool claimed;
};

struct Relic {
    int id;
    int groupId;
    std::string name;
    std::string description;
    std::string imageName;  // frame of General/Relics-sheet
    bool collected;
};

// Lists are sorted by id. Changes to entries that don't exist are ignored.
namespace DBInfoManager {

Player getPlayer();
void savePlayerEquip(const Equip& equip);  // replaces the worn item of this type
std::vector<Equip> getAllEquips();
std::optional<Equip> getEquipById(int id);
void unlockEquip(int id);

// Only for tests. The three items that every player has from the start always stay unlocked.
void unlockAllEquips();
void lockAllEquips();

DigTool getDigTool(const Equip& equip);
DigEquipment getDigEquipment();  // power and bonuses of the items that the hero wears

std::optional<Blueprint> getBlueprintById(int id);
std::optional<Blueprint> getBlueprintByProduct(std::string_view product);
std::vector<Blueprint> getAvailableBlueprints();
void setBlueprintAvailable(int id, bool available);
std::string getBlueprintItemName(const Blueprint& blueprint);

std::vector<RelicGroup> getAllRelicsGroups();
bool haveRelicsToClaim();  // true if the player can claim the reward of a completed group
std::vector<Relic> getAllRelicsByGroup(int groupId);
std::optional<Relic> getRelicById(int id);

// Returns true if the relic's group is complete now.
bool setRelicCollected(int id);
bool setRelicGroupClaimed(int groupId);  // returns false if the group was already claimed

}  // namespace DBInfoManager
