#include "game/Widgets/MeterRow.h"

#include "platform/Screen.h"

namespace {

Point fromLeft(double distance, double top) {
    const Rect& screen = Screen::geometry().visible;
    return {screen.x + distance, screen.y + top};
}
Point fromRight(double distance, double top) {
    return fromLeft(Screen::geometry().visible.width - distance, top);
}

}  // namespace

MeterRow::MeterRow(const Params& params)
    : experienceMeter(add<ExperienceMeter>({.position = fromLeft(params.experience, params.top)})),
      lifeMeter(add<LifeMeter>({.position = fromLeft(params.life, params.top)})),
      energyMeter(add<EnergyMeter>({.position = fromLeft(params.energy, params.top)})),
      diamondsHolder(add<DiamondsHolder>({.position = fromRight(35, params.top)})),
      coinsHolder(add<CoinsHolder>({.position = fromRight(105, params.top)})) {
    for (ZBGameObject* each : std::initializer_list<ZBGameObject*>{&experienceMeter, &lifeMeter, &energyMeter,
                                                                   &diamondsHolder, &coinsHolder})
        each->start();
}
