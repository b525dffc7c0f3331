#include "zblibrary/widgets/DiscreteIndicator.h"

#include <algorithm>

#include "platform/Checked.h"

DiscreteIndicator::DiscreteIndicator(const Params& params) {
    moveTo(params.position);
    const double steps = std::max(1.0, static_cast<double>(params.levels.size()) - 1);
    const Point step{params.width ? *params.width / steps : params.offset.x,
                     params.height ? *params.height / steps : params.offset.y};
    Point markPosition;
    for (const Level& level : params.levels) {
        Group& mark = add<Group>();
        mark.moveTo(markPosition);
        marks_.push_back({&mark.add<Image>(level.emptyImage), &mark.add<Image>(level.fullImage)});
        markPosition = markPosition + step;
    }
    setLevel(params.initialLevel);
}

void DiscreteIndicator::setLevel(int level) {
    for (int i = 0; i < static_cast<int>(marks_.size()); ++i) setFull(i, i < level);
}

void DiscreteIndicator::setFull(int mark, bool isFull) {
    const auto& [empty, full] = checkedAt(marks_, mark, 0, "DiscreteIndicator: mark");
    full->visible = isFull;
    empty->visible = !isFull;
}
