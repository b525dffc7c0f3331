// An endless plane of equal cells, filled from a small grid of pictures that may repeat in either direction.
// Only what is near the screen exists.
//
//     GridController sky(group, {.images = {{{.image = {"sky1.png"}}, {.image = {"sky2.png"}}}}});
//     sky.update();  // whenever the group has moved
//
// Cells and pictures count from 1; cells go on through 0 to negative numbers.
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
    ImageParams image;      // without a file the cell stays empty
    Point offset;           // from the middle of the cell
    Point offsetVariation;  // at most, added by chance whenever the cell is built
};

struct GridStyle {
    std::vector<std::vector<GridImageInfo>> images;  // row by row

    // In place of `images`: how many there are, and a function that knows them.
    GridCell lastImage{0, 0};
    Callback<GridImageInfo(GridCell image)> getImageForCoordinates{};

    // Where in the group, from the bottom, a picture goes; on top when there is no answer.
    Callback<std::optional<int>(Node& picture, GridCell cell)> getZIndexForItem{};

    Size size{320, 480};  // of a cell; pictures keep their own, so give it theirs

    // How many cells beyond the visible screen they are built, and how many until they are removed.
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
    GridController(Group& group, GridStyle style);  // which must outlive it

    using StageSpawner::update;
    void update(int tick) override;

    // Plans a screen full of cells from this point of the plane on, for whoever is about to go there. The
    // next update builds what is in frame by then.
    void loadCoordinate(Point topLeft);

    GridCell indexForPosition(Point position) const;
    Point positionForIndex(GridCell cell) const;                      // its middle
    std::optional<GridCell> imageIndexForIndex(GridCell cell) const;  // none outside of a plane that ends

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
