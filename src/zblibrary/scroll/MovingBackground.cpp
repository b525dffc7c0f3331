#include "zblibrary/scroll/MovingBackground.h"

#include <stdexcept>
#include <utility>

#include "platform/Checked.h"
#include "platform/Screen.h"
#include "zblibrary/core/Random.h"

MovingBackground::MovingBackground(Params params)
    : images_(std::move(params.images)), isVertical_(params.sense.y != 0), velocity_(params.velocity) {
    if (images_.empty()) throw std::invalid_argument("list of images is empty");
    if ((params.sense.x == 0) == (params.sense.y == 0))
        throw std::invalid_argument("Sense must be either vertical or horizontal");
    sign_ = along(params.sense) < 0 ? -1 : 1;

    const Rect& screen = Screen::geometry().visible;
    pieces_.push_back(createPiece(0));
    placePiece(pieces_.front(), along({screen.right(), screen.bottom()}) - pieces_.front().length / 2, 0);
    while (!isBeyondScreen(End::kLast)) extend(End::kLast, false);
}

// Returns whether the image at this end of the strip is off the screen: below the screen or to its right for
// `kFirst`, above the screen or to its left for `kLast`.
bool MovingBackground::isBeyondScreen(End end) {
    const Rect& screen = Screen::geometry().visible;
    const Rect rect = at(end).node->contentBounds();
    return end == End::kLast ? along({rect.right(), rect.bottom()}) <= along({screen.x, screen.y})
                             : along({rect.x, rect.y}) >= along({screen.right(), screen.bottom()});
}

MovingBackground::Piece MovingBackground::createPiece(size_t image) {
    const ImageInfo& info = images_[image];
    if (!info.newImage && info.image.image.empty())
        throw std::invalid_argument("ERROR: ZBMovingBackground - Images info not provided correctly");
    Node& node = insert(info.newImage ? info.newImage() : std::make_unique<Image>(info.image));
    const Rect box = node.toParent().boundsOf(node.box());
    return {.node = node,
            .image = image,
            .length = isVertical_ ? box.height : box.width,
            .offset = {randomBetween(info.offsetX.min, info.offsetX.max),
                       randomBetween(info.offsetY.min, info.offsetY.max)}};
}

void MovingBackground::placePiece(const Piece& piece, double middle, double shift) const {
    const Point center = Screen::geometry().visible.center();
    const Point goal = isVertical_ ? Point{center.x + shift, middle} : Point{middle, center.y + shift};
    Node& node = *piece.node;
    node.moveTo(node.position() + goal - node.toParent().boundsOf(node.box()).center());
}

void MovingBackground::extend(End end, bool isShifted) {
    const Piece last = at(end);
    const size_t count = images_.size();
    const Piece next = createPiece((last.image + (end == End::kLast ? 1 : count - 1)) % count);
    const double distance = (last.length + next.length) / 2 + along(last.offset);
    constexpr double kMinDistance = 0.1;  // units; with no distance, the images would never fill the screen
    if (!(distance >= kMinDistance))
        throw std::invalid_argument("MovingBackground: the next image must start after the previous one");
    const double middle = along(last.node->toParent().boundsOf(last.node->box()).center());
    const double across = isVertical_ ? last.offset.x : last.offset.y;
    placePiece(next, end == End::kLast ? middle - distance : middle + distance, isShifted ? across : 0);
    if (end == End::kLast)
        pieces_.push_back(next);
    else
        pieces_.push_front(next);
}

void MovingBackground::moveBackground(std::optional<double> velocity) {
    if (velocity) setVelocity(*velocity);
    constexpr double kMaxStep = 100'000;  // units; a larger step would create too many images
    const double delta = sign_ * checked(velocity_, "MovingBackground: the velocity", -kMaxStep, kMaxStep);
    // Other code may have removed some images, for example coins that the player has collected.
    std::erase_if(pieces_, [](const Piece& piece) { return !piece.node; });
    if (pieces_.empty()) return;
    for (const Piece& piece : pieces_) (isVertical_ ? piece.node->y : piece.node->x) += delta;

    const Rect bounds = contentBounds();
    if (along({bounds.width, bounds.height}) <= 0) return;  // at scale 0, the next loop would be endless
    const End enteringEnd = delta < 0 ? End::kFirst : End::kLast;
    const End leavingEnd = delta < 0 ? End::kLast : End::kFirst;
    while (!isBeyondScreen(enteringEnd)) extend(enteringEnd, true);
    while (isBeyondScreen(leavingEnd)) {
        at(leavingEnd).node->remove();
        if (leavingEnd == End::kFirst)
            pieces_.pop_front();
        else
            pieces_.pop_back();
    }
}
