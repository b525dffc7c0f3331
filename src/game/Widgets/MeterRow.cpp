#include "game/Widgets/MeterRow.h"

#include "game/Widgets/Currencies.h"
#include "platform/Screen.h"

MeterRow::MeterRow(const Params& params)
    : experienceMeter(
          add<ExperienceMeter>({.position = Screen::fromTopLeft(params.experienceX, params.top)})),
      lifeMeter(add<LifeMeter>({.position = Screen::fromTopLeft(params.lifeX, params.top)})),
      energyMeter(add<EnergyMeter>({.position = Screen::fromTopLeft(params.energyX, params.top)})),
      diamondsHolder(add<CurrencyHolder>(Currencies::diamonds(Screen::fromTopRight(35, params.top)))),
      coinsHolder(add<CurrencyHolder>(Currencies::coins(Screen::fromTopRight(105, params.top)))) {
    for (ZBGameObject* each : std::initializer_list<ZBGameObject*>{&experienceMeter, &lifeMeter, &energyMeter,
                                                                   &diamondsHolder, &coinsHolder})
        each->start();
}
