// Plays a visit to a dig site: turns touches into hits and bombs, and lets beaten enemies answer.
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
    // The owner takes no touches while the hero and an enemy exchange blows.
    explicit Game2(Group& owner);

    // False while blows are exchanged.
    bool performAction(Place place);
    bool isLocked() const { return isLocked_; }

    void showBombCursor();
    void hideBombCursor();
    bool hasBombCursor() const { return bomb_ != nullptr; }
    void useHint();
    void usePotion() { visit_.usePotion(); }

    void save() const;

    GameGrid2& grid() const { return *grid_; }
    const DigGrid& site() { return visit_.grid(); }

private:
    void tap(Point position);
    bool handleTouchWithBomb(const Touch& touch);
    void setBombPosition(Place place);
    void tintBlastArea(bool isHot);
    void explodeBomb();

    void lock();
    void unlock();
    void strikeOn();
    void answerStrike();
    void strikeBack(Place enemy);
    void flash(const Color& color, double time);

    Group& owner_;
    Random random_;
    DigVisit visit_;
    GameGrid2* grid_;
    Rectangle* overlay_;
    Tween flashing_;

    std::optional<MapTaps> taps_;
    Tasks<Timer> timers_;            // of an exchange of blows
    std::optional<Place> attacked_;  // an enemy that survived the last strike
    Ref<Node> impatience_;           // hears the taps that come meanwhile
    std::optional<Touch> nextTap_;
    double lastWaking_ = -1e9, lastBreak_ = -1e9;  // of an enemy and of a block; ms, frame clock
    Place broken_;
    bool isLocked_ = false;

    Bomb* bomb_ = nullptr;
    Place bombPlace_;
    std::vector<Subscription> listening_;
};
