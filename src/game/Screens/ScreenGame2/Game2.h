// The dig site with its input: turns touches into hits and bombs, and lets surviving enemies strike back.
#pragma once

#include <optional>

#include "game/Screens/ScreenGame2/Bomb.h"
#include "game/Screens/ScreenGame2/GameGrid2.h"
#include "game/World/DigVisit.h"
#include "platform/Shape.h"
#include "zblibrary/motion/Tasks.h"
#include "zblibrary/scroll/MapTaps.h"

class Game2 : public Group {
public:
    // `owner` is the screen. During a fight, the screen ignores touches.
    explicit Game2(Group& owner);

    // Hits the block or enemy in a cell, like a tap while no bomb is shown. Returns false during a fight.
    bool performAction(CellCoord coord);
    bool isLocked() const { return isLocked_; }

    void showBombCursor();
    void hideBombCursor();
    bool hasBombCursor() const { return bomb_ != nullptr; }
    void useHint();
    void usePotion() { visit_.usePotion(); }

    void save() const { visit_.save(); }

    GameGrid2& grid() const { return grid_; }
    const DigGrid& site() { return visit_.grid(); }

private:
    bool handleTouchWithBomb(const Touch& touch);
    void setBombPosition(CellCoord coord);
    void tintBlastArea(bool isInBlastArea);
    void explodeBomb();

    void lock();
    void unlock();
    void scheduleCounterstrike();
    void counterstrike(CellCoord enemy);
    void flash(const Color& color, double time);

    Group& owner_;
    DigVisit visit_;
    GameGrid2& grid_;
    MapTaps taps_;
    Rectangle* overlay_;
    Tween flashing_;

    Tasks<Timer> timers_;                      // for the enemy's strike
    std::optional<CellCoord> survivingEnemy_;  // survived the last hit and will strike back
    bool isLocked_ = false;

    Bomb* bomb_ = nullptr;
    CellCoord bombCell_;
    std::vector<Subscription> subscriptions_;
};
