// Draws one cell of a dig site: its block or enemy, the cracks, the fog and the lock.
#pragma once

#include "game/World/DigGrid.h"
#include "platform/Picture.h"
#include "platform/Tween.h"

class EnemyView;

// Distance between the middle of a cell and the middle of its block. Blocks are drawn lower, so that their
// front face reaches into the row below.
inline constexpr double kBlockOffsetY = 16;

class CellView : public Group {
public:
    struct Layers {  // drawn above the blocks, from `fog` at the bottom to `sparkles` at the top
        Group& fog;
        Group& locks;
        Group& enemies;
        Group& sparkles;
    };
    // `position` is the middle of the cell. Call `updateFog` afterwards: until then, the block is hidden and
    // the fog isn't in its position. `wallTint` colours only walls.
    CellView(const ExplorationCell& cell, Point position, const Layers& layers, Color wallTint);

    // Shows the current fog and lock. Set `isInDeepFog` if all cells around are completely under fog. The fog
    // of this cell can then be larger without hiding a visible cell.
    void updateFog(bool isInDeepFog, bool animated);

    void showCracks();
    void bounce();
    void setInBlastArea(bool isInBlastArea);  // shows the block in red if the bomb would hit it
    void sparkle();
    void removeBlock();

    const ExplorationCell& cell() const { return cell_; }
    EnemyView* enemy() const { return enemy_; }  // null if there is none

    std::string_view kind() const override { return "cell"; }

private:
    const ExplorationCell& cell_;
    const Layers layers_;
    Node* block_ = nullptr;  // block or enemy; null if the cell is empty
    Color tint_;             // normal colour of the block; if the bomb would hit it, red is used instead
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
