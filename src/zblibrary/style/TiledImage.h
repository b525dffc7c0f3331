// Repeats an image or another node in a row, a column or a grid.
#pragma once

#include <memory>
#include <vector>

#include "platform/Callback.h"
#include "platform/Sprite.h"
#include "zblibrary/style/Image.h"

// The size and number of the tiles (copies of an image or another node). There are enough tiles to cover
// `width` and `height`. Together, they are then scaled to exactly this size.
struct Tiling {
    double width = 0;  // if `width` and `horizontalTiles` are 0, the tiles form a column
    double height = 0;
    int horizontalTiles = 0;  // minimum number in each row; more are added to cover `width`
    int verticalTiles = 0;
    double tileOffsetX = 0;  // gap after each tile; negative: overlap
    double tileOffsetY = 0;
    bool constrainScale = false;      // true: the tiles aren't scaled and may exceed `width` and `height`
    bool mirrorHorizontally = false;  // mirrors every second tile of a row
    bool mirrorVertically = false;    // mirrors every second row
};

class TiledImage : public AnchoredGroup {
public:
    struct Params {
        ImageParams image;
        Tiling tiling;
        Point position;
        Callback<std::unique_ptr<Node>()> newImage;  // if set, creates each tile instead of `image`
    };
    explicit TiledImage(const Params& params);

    const std::vector<Node*>& images() const { return images_; }  // row by row
    void setFillColor(const Color& color);

private:
    enum class Line { kHorizontal, kVertical };
    Group& addLine(Line line, Group& to, const Params& params);
    void addBlock(const Params& params);

    std::vector<Node*> images_;
};

class TiledSprite : public TiledImage {
public:
    struct Params {
        Sprite::Params sprite;
        Tiling tiling;
    };
    explicit TiledSprite(const Params& params);

    void play();
    void pause();
    void setSequence(std::string_view sequence);
};
