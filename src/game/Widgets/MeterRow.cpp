#include "game/Widgets/MeterRow.h"

#include "game/Widgets/Currencies.h"
#include "platform/Screen.h"

MeterRow::MeterRow(const Params& params)
    : experienceMeter(add<ExperienceMeter>({.position = Screen::fromLeft(params.experience, params.top)})),
      lifeMeter(add<LifeMeter>({.position = Screen::fromLeft(params.life, params.top)})),
      energyMeter(add<EnergyMeter>({.position = Screen::fromLeft(params.energy, params.top)})),
      diamondsHolder(add<CurrencyHolder>(Currencies::diamonds(Screen::fromRight(35, params.top)))),
      coinsHolder(add<CurrencyHolder>(Currencies::coins(Screen::fromRight(105, params.top)))) {
    for (ZBGameObject* each : std::initializer_list<ZBGameObject*>{&experienceMeter, &lifeMeter, &energyMeter,
                                                                   &diamondsHolder, &coinsHolder})
        each->start();
}
