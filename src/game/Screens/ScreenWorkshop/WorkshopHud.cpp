#include "game/Screens/ScreenWorkshop/WorkshopHud.h"

#include "platform/Screen.h"

namespace {

Point fromLeft(double distance) {
    const Rect& screen = Screen::geometry().visible;
    return {screen.x + distance, screen.y + 18};
}
Point fromRight(double distance) { return fromLeft(Screen::geometry().visible.width - distance); }

}  // namespace

WorkshopHud::WorkshopHud()
    : experienceMeter(add<ExperienceMeter>({.position = fromLeft(50)})),
      lifeMeter(add<LifeMeter>({.position = fromLeft(140)})),
      energyMeter(add<EnergyMeter>({.position = fromLeft(255)})),
      diamondsHolder(add<DiamondsHolder>({.position = fromRight(35)})),
      coinsHolder(add<CoinsHolder>({.position = fromRight(105)})) {
    for (ZBGameObject* each : std::initializer_list<ZBGameObject*>{&experienceMeter, &lifeMeter, &energyMeter,
                                                                   &diamondsHolder, &coinsHolder})
        each->start();
}

void WorkshopHud::stop() {
    for (ZBGameObject* each : std::initializer_list<ZBGameObject*>{&experienceMeter, &lifeMeter, &energyMeter,
                                                                   &diamondsHolder, &coinsHolder})
        each->stop();
}
