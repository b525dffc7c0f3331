// One picture, or whatever else is to be seen, again and again, side by side: a line, a column or a block.
#pragma once

#include <memory>
#include <vector>

#include "platform/Callback.h"
#include "platform/Sprite.h"
#include "zblibrary/style/Image.h"

// Goes on until the size is covered and there are enough tiles, then stretches all of it to the size.
struct Tiling {
    double width = 0;  // 0: a column, unless there are tiles to lay across
    double height = 0;
    int horizontalTiles = 0;  // at least; in each line
    int verticalTiles = 0;
    double tileOffsetX = 0;  // gap after each tile; negative where they overlap
    double tileOffsetY = 0;
    bool constrainScale = false;      // never stretches; the last tile may reach beyond the size
    bool mirrorHorizontally = false;  // every other tile of a line
    bool mirrorVertically = false;    // every other line
};

class TiledImage : public AnchoredGroup {
public:
    struct Params {
        ImageParams image;
        Tiling tiling;
        Point position;
        Callback<std::unique_ptr<Node>()> newImage;  // for each tile, in place of `image`
    };
    explicit TiledImage(const Params& params);

    const std::vector<Node*>& images() const { return images_; }  // line by line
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
