#include "zblibrary/scroll/ScrollView.h"

#include <algorithm>

#include "platform/Mask.h"
#include "platform/TouchArea.h"

ScrollView::ScrollView(Params params)
    : params_(params),
      content_(add<Group>()),
      drag_({.area = add<TouchArea>(params.frame),
             .along =
                 [this](Point way) {
                     const Size more = beyond();
                     return Point{more.width > 0 ? way.x : 0, more.height > 0 ? way.y : 0};
                 },
             .onStep = [this](Point step) { return move(step); }}) {
    mask = Mask::rectangle(params.frame);
    content_.moveTo({params.frame.x, params.frame.y});
}

Size ScrollView::beyond() const {
    const Rect shown = content_.box();
    const double width = params_.scrollWidth > 0 ? params_.scrollWidth : shown.right();
    const double height = params_.scrollHeight > 0 ? params_.scrollHeight : shown.bottom();
    return {std::max(width - params_.frame.width, 0.0), std::max(height - params_.frame.height, 0.0)};
}

Point ScrollView::move(Point step) {
    const Rect& frame = params_.frame;
    const Size more = beyond();
    const Point before = content_.position(), goal = before + step;
    content_.moveTo({std::clamp(goal.x, frame.x - more.width, frame.x),
                     std::clamp(goal.y, frame.y - more.height, frame.y)});
    return content_.position() - before;
}
