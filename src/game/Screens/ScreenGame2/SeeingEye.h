// The look through a Seeing Eye: the view steps back until all marks and the place where the hero digs are on
// the screen together, and comes near again. A touch, the back key or whatever opens over it ends it early.
//
// The map keeps its place all the while, only the screen's view of it moves.
#pragma once

#include "zblibrary/life/Popup.h"

class GameGrid2;

class SeeingEye : public Popup {
public:
    struct Params {
        GameGrid2& grid;
        Node& hud;   // makes room
        Rect finds;  // the box around them on the screen
    };
    SeeingEye(ZBContentStack& stack, const Params& params);

    static bool isInSight(const Rect& finds);  // already, and not under a bar or a button

private:
    void animateIn(Callback<void()> onDone) override;
    void animateOut(Callback<void()> onDone) override;
    void onBackKey() override { finish(); }
    void onHidden() override;
    void setBeneath(bool isBeneath) override;

    void surroundWithFog();
    void stepBack(double way);  // 0: near, 1: as far as it goes

    GameGrid2& grid_;
    Node& hud_;
    Group& fog_;        // beside the site
    double scale_ = 1;  // of the view from afar
    Point corner_;
    double way_ = 0;
};
