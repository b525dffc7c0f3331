// A player who digs his way from the first cave to the way home, to see what the game asks of him.
#pragma once

#include "game/balance/World.h"

enum class PlayStyle {
    kStraight,  // only blueprints, and what makes him stronger or carries him on
    kThorough,  // every relic, every chest and every recipe
    kNewcomer,  // doesn't know where anything lies, and digs in all directions until nothing is missing
};

// Where his diamonds go.
enum class Spending { kNothing, kEnergyPacks, kEnergyRecovery, kMaxEnergy };

// What one continent took and gave.
struct ContinentStats {
    double energySpent = 0;
    double energyFound = 0;
    double hoursWaited = 0;   // for energy
    double pauses = 0;        // each from an empty meter to a full one
    double firstSession = 0;  // minutes of digging before he waited for the first time, if that was here
    double healthLost = 0;
    double healthFound = 0;
    double coinsFound = 0;
    double diamondsFound = 0;
    int forged = 0;
    int level = 1;
    Outfit outfit;
};

// One stay for each continent that he reached; the fifth ends with the Rescue Machine.
std::vector<ContinentStats> simulateJourney(const World& world, PlayStyle style,
                                            Spending spending = Spending::kEnergyRecovery);
