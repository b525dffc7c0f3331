// All that the player has, across the top of the screen. The meters run from the start and end with the row.
#pragma once

#include "game/Widgets/EnergyMeter.h"
#include "game/Widgets/ExperienceMeter.h"
#include "game/Widgets/LifeMeter.h"
#include "zblibrary/economy/CurrencyHolder.h"

class MeterRow : public Group {
public:
    // Units from the edges of the screen.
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
