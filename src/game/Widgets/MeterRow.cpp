#include "game/Widgets/MeterRow.h"

#include "platform/Screen.h"

namespace {

Point fromLeft(double x) { return {Screen::geometry().visible.x + x, Screen::geometry().visible.y + 20}; }
Point fromRight(double x) {
    return {Screen::geometry().visible.right() - x, Screen::geometry().visible.y + 20};
}

}  // namespace

MeterRow::MeterRow()
    : experienceMeter_(add<ExperienceMeter>({.position = fromLeft(53)})),
      lifeMeter_(add<LifeMeter>({.position = fromLeft(145)})),
      energyMeter_(add<EnergyMeter>({.position = fromLeft(266)})),
      diamondsHolder_(add<DiamondsHolder>({.position = fromRight(35)})),
      coinsHolder_(add<CoinsHolder>({.position = fromRight(105)})) {}

void MeterRow::start() {
    for (ZBGameObject* each : std::initializer_list<ZBGameObject*>{
             &experienceMeter_, &lifeMeter_, &energyMeter_, &diamondsHolder_, &coinsHolder_})
        each->start();
}

void MeterRow::stop() {
    for (ZBGameObject* each : std::initializer_list<ZBGameObject*>{
             &experienceMeter_, &lifeMeter_, &energyMeter_, &diamondsHolder_, &coinsHolder_})
        each->stop();
}
