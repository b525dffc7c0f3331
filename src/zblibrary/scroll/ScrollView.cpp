#include "zblibrary/scroll/ScrollView.h"

#include <algorithm>

#include "platform/Checked.h"
#include "platform/Frame.h"
#include "platform/Mask.h"
#include "platform/TouchArea.h"

namespace {

// Returns the bounding box of all nodes in a group that are visible or can be touched.
Rect visibleBoundsOf(const Group& group) {
    Rect all;
    for (const auto& child : group.children()) {
        if (!child->visible && !child->touchableWhenInvisible) continue;
        Rect box = child->box();
        // Measure plain groups without their invisible children. If a group overrides `box`, as a ScrollList
        // does, its box differs from `Group::box` and is used unchanged.
        const auto* inner = dynamic_cast<const Group*>(child.get());
        if (inner && box == inner->Group::box()) box = visibleBoundsOf(*inner);
        all = unite(all, child->toParent().boundsOf(box));
    }
    return group.mask ? group.mask->clip(all) : all;
}

}  // namespace

ScrollView::ScrollView(Params params)
    : frame_(checked(params.frame.value_or(Screen::geometry().visible), "ScrollView: the frame")),
      scrollSize_{params.scrollWidth, params.scrollHeight},
      content_(add<Group>()),
      drag_({.area = add<TouchArea>(frame_),
             .constrainDelta =
                 [this](Point delta) {
                     const Size excess = overflow();
                     return Point{excess.width > 0 ? delta.x : 0, excess.height > 0 ? delta.y : 0};
                 },
             .scrollBy = [this](Point step) { return scrollBy(step); }}),
      frameSubscription_(Frame::onEach([this] {
          // If the content has become shorter, scroll back to its new end. This isn't necessary at the start
          // position, so don't measure the content there in each frame.
          if (content_.position() != Point{frame_.x, frame_.y}) scrollBy({});
      })) {
    mask = Mask::rectangle(frame_);
    content_.moveTo({frame_.x, frame_.y});
}

Size ScrollView::overflow() const {
    // Measure the content at its start position, because it may contain a ScrollList. The box of a ScrollList
    // depends on its position on the screen.
    const Point position = content_.position();
    content_.moveTo({frame_.x, frame_.y});
    const Rect bounds = visibleBoundsOf(content_);
    content_.moveTo(position);
    const double width = scrollSize_.width > 0 ? scrollSize_.width : bounds.right();
    const double height = scrollSize_.height > 0 ? scrollSize_.height : bounds.bottom();
    return {std::max(width - frame_.width, 0.0), std::max(height - frame_.height, 0.0)};
}

Point ScrollView::scrollBy(Point step) {
    const Size excess = overflow();
    const Point before = content_.position(), goal = before + step;
    content_.moveTo({std::clamp(goal.x, frame_.x - excess.width, frame_.x),
                     std::clamp(goal.y, frame_.y - excess.height, frame_.y)});
    return content_.position() - before;
}
