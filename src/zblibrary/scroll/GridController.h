// Fills a plane with equal cells, for example an endless sky. The images of the cells come from a small grid,
// which repeats in both directions unless `loops` turns this off. Only cells near the screen exist.
//
//     GridController sky(group, {.images = {{{.image = {"sky1.png"}}, {.image = {"sky2.png"}}}}});
//     sky.update();  // after each movement of the group
//
// The columns and rows of cells and images are numbered from 1. Cell {1, 1} starts at the group's origin. The
// cells to its left and above it have the numbers 0, -1 and so on.
#pragma once

#include <compare>
#include <optional>
#include <set>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/scroll/StageSpawner.h"
#include "zblibrary/style/Image.h"

struct GridCell {
    int column = 1;
    int row = 1;
    friend auto operator<=>(const GridCell&, const GridCell&) = default;
};

struct GridImageInfo {
    ImageParams image;      // if it has no file, the cell stays empty
    Point offset;           // from the centre of the cell
    Point offsetVariation;  // maximum random offset, added each time the cell is built
};

struct GridStyle {
    std::vector<std::vector<GridImageInfo>> images;  // rows of images

    // Instead of `images`, you can set a function that returns each image. `lastImage` is then the column and
    // row of the last image. For example, {4, 2} means 4 columns and 2 rows.
    GridCell lastImage{0, 0};
    Callback<GridImageInfo(GridCell image)> getImageForCoordinates{};

    // Returns the index at which the image is inserted into the group; 0 is at the back. By default, or if
    // the callback returns nullopt, the image is added in front.
    Callback<std::optional<int>(Node& picture, GridCell cell)> getZIndexForItem{};

    Size size{320, 480};  // of a cell; images aren't scaled to this size

    // Distances outwards from the edges of the visible screen, measured in cells. Cells within `offset` are
    // created. They are removed when they are farther away than both `offset` and `exitOffset`.
    Insets offset{};
    StageSpawner::ExitOffsets exitOffset{};

    struct Loops {
        bool x = true;
        bool y = true;
    };
    Loops loops{};
};

class GridController : public StageSpawner {
public:
    GridController(Group& group, GridStyle style);  // `group` must outlive this object

    using StageSpawner::update;
    void update(int tick) override;

    // You needn't call this function. It only plans the cells for a screen that starts at `topLeft`. The next
    // `update` discards this plan and creates the cells near the actual screen.
    void loadCoordinate(Point topLeft);

    GridCell indexForPosition(Point position) const;
    Point positionForIndex(GridCell cell) const;  // centre of the cell, in local coordinates of the group
    // Returns the column and row of the image for this cell. Returns nullopt if `loops` is off and the cell
    // is outside the grid of images.
    std::optional<GridCell> imageIndexForIndex(GridCell cell) const;

protected:
    Node* addItem(const StageItemParams& params) override;
    void removeItem(Item& item) override;
    Rect rectOf(const Item& item) const override;

private:
    void planCells(const Rect& area);
    GridImageInfo imageAt(GridCell image) const;

    const GridStyle style_;
    const GridCell lastImage_;
    std::set<GridCell> occupied_;
};
