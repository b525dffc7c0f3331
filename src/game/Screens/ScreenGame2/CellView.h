// One cell of a dig site on the screen: the block or enemy that stands there, the cracks, the fog and the
// lock.
#pragma once

#include "game/World/DigGrid.h"
#include "platform/Picture.h"
#include "platform/Tween.h"

class EnemyView;

// How much lower than its cell a block is drawn, so that its front face reaches into the row below.
inline constexpr double kBlockOffsetY = 16;

class CellView : public Group {
public:
    struct Layers {  // above the blocks, from bottom to top
        Group& fog;
        Group& locks;
        Group& enemies;
        Group& sparkles;
    };
    // Around the middle of the cell; `follow` lays the fog. Walls have the colour of the site's land.
    CellView(const ExplorationCell& cell, Point position, const Layers& layers, Color wallTint);

    // Shows fog and lock as they are now. Clouds billow in the midst of the fog; beside a cell in sight they
    // would hide half of it.
    void updateFog(bool isInDeepFog, bool animated);

    void showCracks();
    void bounce();
    void setInBlastArea(bool isInBlastArea);  // red while a bomb threatens it
    void sparkle();
    void removeBlock();

    const ExplorationCell& cell() const { return cell_; }
    EnemyView* enemy() const { return enemy_; }  // null where there is none

    std::string_view kind() const override { return "cell"; }

private:
    const ExplorationCell& cell_;
    const Layers layers_;
    Node* block_ = nullptr;  // or enemy; null where nothing stands
    Color tint_;             // of the block
    EnemyView* enemy_ = nullptr;
    Picture* cracks_ = nullptr;
    Picture* fog_;
    Point fogOffset_;
    double fogScale_;
    Picture* lock_ = nullptr;
    Picture* sparkle_ = nullptr;
    std::string_view crackName_;
    Tween fading_;
    Tween bouncing_;
    Tween crackBouncing_;
};
