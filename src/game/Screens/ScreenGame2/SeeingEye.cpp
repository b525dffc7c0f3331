#include "game/Screens/ScreenGame2/SeeingEye.h"

#include <algorithm>
#include <cmath>

#include "game/Screens/ScreenGame2/CellView.h"
#include "game/Screens/ScreenGame2/GameGrid2.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "platform/TouchArea.h"
#include "zblibrary/core/ZBUtil.h"
#include "zblibrary/effects/Chance.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr double kLookTime = 5000, kStepTime = 700;  // ms; there and back included
constexpr double kReturnTime = 250;                  // when somebody ends it
constexpr double kFarMark = 0.5;                     // its size on the screen
constexpr double kMarkRoom = 14;                     // units between a cell with a mark and the edge
constexpr double kCloudSize = 1.75, kCloudStray = 10;
constexpr Color kCloudShade{0.45f, 0.45f, 0.5f, 1};

}  // namespace

bool SeeingEye::isInSight(const Rect& finds) {
    const Rect clear = GameGrid2::clearPart();
    return unite(clear, finds) == clear;
}

SeeingEye::SeeingEye(ZBContentStack& stack, const Params& params)
    : Popup(stack),
      grid_(params.grid),
      hud_(params.hud),
      fog_(grid_.map().insert(std::make_unique<Group>(), 0)) {
    const Rect& screen = Screen::geometry().visible;
    const Rect room{screen.x + kMarkRoom, screen.y + kMarkRoom, screen.width - 2 * kMarkRoom,
                    screen.height - 2 * kMarkRoom};
    const Rect seen = unite(room, params.finds);
    scale_ = fitProportion({room.width, room.height}, {seen.width, seen.height});
    corner_ = room.center() - seen.center() * scale_;
    // More of the site rather than what lies beside it.
    const Size size = grid_.field().size.total();
    const Rect site = grid_.map().toParent().around({0, 0, size.width, size.height});
    corner_.x = limitPlace(corner_.x, room.x, room.right(), site.x * scale_, site.right() * scale_);
    corner_.y = limitPlace(corner_.y, room.y, room.bottom(), site.y * scale_, site.bottom() * scale_);
    surroundWithFog();

    grid_.resetMapScrollTouches();
    add<TouchArea>(Screen::geometry().visible).onTouch = [this](const Touch&) {
        finish();
        return true;
    };
}

void SeeingEye::surroundWithFog() {
    const Transform place = Transform::placed(corner_, 0, scale_, scale_) * grid_.map().toParent();
    const auto& field = grid_.field();
    const auto [first, last] =
        placesUnder(place.inverse().around(Screen::geometry().visible), field.size.blockSize);
    for (int row = first.row; row <= last.row; ++row)
        for (int col = first.col; col <= last.col; ++col) {
            if (isWithin(field.matrix, {col, row})) continue;
            auto& cloud = fog_.add<Image>({.image = ScreenGame2Stylesheet::blockImageSheet, .frame = "fog"});
            cloud.moveTo(
                field.positionForCoordinates({col, row}) +
                Point{randomBetween(-kCloudStray, kCloudStray), randomBetween(-kCloudStray, kCloudStray)});
            cloud.scaleTo(kCloudSize);
            cloud.tint = kCloudShade;
        }
}

void SeeingEye::stepBack(double way) {
    way_ = way;
    const double scale = std::lerp(1, scale_, way);
    grid_.scaleTo(scale);
    grid_.moveTo(corner_ * way);
    for (const auto& mark : grid_.marks().children()) mark->scaleTo(std::lerp(1, kFarMark, way) / scale);
    hud_.alpha = 1 - way;
}

void SeeingEye::animateIn(Callback<void()> onDone) {
    alpha = 1;
    tweens.start("look", Tween({.time = kLookTime,
                                .onStep =
                                    [this](double passed) {
                                        const double step =
                                            std::min(passed, 1 - passed) * kLookTime / kStepTime;
                                        stepBack(Easing::inOutQuad(std::min(step, 1.0)));
                                    },
                                .onComplete = [this] { finish(); }}));
    onDone();
}

void SeeingEye::animateOut(Callback<void()> onDone) {
    tweens.start("look", Tween({.time = kReturnTime * way_,
                                .easing = Easing::outQuad,
                                .onStep = [this, from = way_](double done) { stepBack(from * (1 - done)); },
                                .onStop = std::move(onDone)}));
}

void SeeingEye::setBeneath(bool isBeneath) {
    if (isBeneath) finish();
}

void SeeingEye::onHidden() {
    stepBack(0);
    fog_.remove();
    Touches::cancelAll();  // a second finger that came down meanwhile must not move the map
}
