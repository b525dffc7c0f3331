// What the player has, along the top of the workshop.
#pragma once

#include "game/Widgets/CurrencyHolder.h"
#include "game/Widgets/EnergyMeter.h"
#include "game/Widgets/ExperienceMeter.h"
#include "game/Widgets/LifeMeter.h"

class WorkshopHud : public Group {
public:
    WorkshopHud();

    void stop();

    ExperienceMeter& experienceMeter;
    LifeMeter& lifeMeter;
    EnergyMeter& energyMeter;
    DiamondsHolder& diamondsHolder;
    CoinsHolder& coinsHolder;
};
