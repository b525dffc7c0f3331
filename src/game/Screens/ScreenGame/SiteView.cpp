#include "game/Screens/ScreenGame/SiteView.h"

#include <stdexcept>

#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr double kFootOffset = 20;  // units from the middle of the cell down to the foot of the site
constexpr double kGrowTime = 300;   // ms in which a found site grows to its full size
constexpr Color kDoneTint{0.5, 0.5, 0.5, 1};

const std::string& frameOf(const BlockTiles& tiles, std::string_view icon) {
    if (const std::string* frame = tiles.getIcon(icon)) return *frame;
    throw std::logic_error("ERROR : SiteView : the tile catalogue has no icon for " + std::string(icon));
}

}  // namespace

SiteView::SiteView(const BlockTiles& tiles, std::string_view icon, Point position)
    : isStoneMan_(icon == "kStoneMan") {
    moveTo(position + Point{0, kFootOffset});
    const auto addImage = [&](std::string_view key) {
        auto& image =
            add<Image>({.image = ScreenGameStylesheet::tilesImageSheet, .frame = frameOf(tiles, key)});
        image.y = -kFootOffset;
        return &image;
    };
    icon_ = addImage(icon);
    flag_ = addImage("kBlockTypeTargetNoItems");
}

void SiteView::show(BlockState state, bool animated) {
    visible = state != kBlockStateIdle;
    const bool isDone = state == kBlockStateTargetNoItems;
    icon_->tint = isDone ? kDoneTint : Color{};
    flag_->visible = isDone;
    if (!animated) return;
    yScale = isStoneMan_ ? 0.01 : 0.7;  // these statues rise out of the ground
    growing_ = Tween::to(*this, {.yScale = 1, .time = kGrowTime, .easing = Easing::outBack});
}
