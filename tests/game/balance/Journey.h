// Simulates a player from the first dig site to the end of the game, and measures what they spend and find.
#pragma once

#include "game/balance/World.h"

enum class PlayStyle {
    kStraight,  // digs for blueprints, and for the materials of better equipment and vehicles
    kThorough,  // digs for all hidden objects and for the materials of all recipes
    kNewcomer,  // doesn't know the maps, and digs in all directions until all relics and blueprints are found
};

// What the player buys with diamonds.
enum class Spending { kNothing, kEnergyPacks, kEnergyRecovery, kMaxEnergy };

// What the player spends and finds on one continent.
struct ContinentStats {
    double energySpent = 0;
    double energyFound = 0;
    double hoursWaited = 0;   // for energy
    double pauses = 0;        // waiting time; 1: the time from empty to full energy
    double firstSession = 0;  // minutes of digging before the first wait, if it was on this continent
    double healthLost = 0;
    double healthFound = 0;
    double coinsFound = 0;
    double diamondsFound = 0;
    int forged = 0;
    int level = 1;
    Outfit outfit;
};

// Returns one element per finished continent. The last one is finished when the Rescue Machine is forged.
std::vector<ContinentStats> simulateJourney(const World& world, PlayStyle style,
                                            Spending spending = Spending::kEnergyRecovery);
