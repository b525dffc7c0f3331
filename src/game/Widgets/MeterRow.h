// The meters at the top of the screen: experience, health, energy, diamonds and coins. They follow the
// player's values automatically.
#pragma once

#include "game/Widgets/EnergyMeter.h"
#include "game/Widgets/ExperienceMeter.h"
#include "game/Widgets/LifeMeter.h"
#include "zblibrary/economy/CurrencyHolder.h"

class MeterRow : public Group {
public:
    // Positions of the meters, in units from the left and the top edge of the screen.
    struct Params {
        double top = 20;
        double experienceX = 53;
        double lifeX = 145;
        double energyX = 266;
    };
    explicit MeterRow(const Params& params);

    ExperienceMeter& experienceMeter;
    LifeMeter& lifeMeter;
    EnergyMeter& energyMeter;
    CurrencyHolder& diamondsHolder;
    CurrencyHolder& coinsHolder;
};
