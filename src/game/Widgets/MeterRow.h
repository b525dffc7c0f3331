// All that the player has, across the top of the screen.
#pragma once

#include "game/Widgets/CurrencyHolder.h"
#include "game/Widgets/EnergyMeter.h"
#include "game/Widgets/ExperienceMeter.h"
#include "game/Widgets/LifeMeter.h"

class MeterRow : public Group {
public:
    MeterRow();

    void start();
    void stop();

private:
    ExperienceMeter& experienceMeter_;
    LifeMeter& lifeMeter_;
    EnergyMeter& energyMeter_;
    DiamondsHolder& diamondsHolder_;
    CoinsHolder& coinsHolder_;
};
