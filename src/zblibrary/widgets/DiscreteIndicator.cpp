#include "zblibrary/widgets/DiscreteIndicator.h"

#include <algorithm>

DiscreteIndicator::DiscreteIndicator(const Params& params) {
    moveTo(params.position);
    const double steps = std::max(1.0, static_cast<double>(params.levels.size()) - 1);
    const Point step{params.width ? *params.width / steps : params.offset.x,
                     params.height ? *params.height / steps : params.offset.y};
    Point place;
    for (const Level& level : params.levels) {
        Group& mark = add<Group>();
        mark.moveTo(place);
        marks_.push_back({&mark.add<Image>(level.emptyImage), &mark.add<Image>(level.fullImage)});
        place = place + step;
    }
    setLevel(params.initialLevel);
}

void DiscreteIndicator::setLevel(int level) {
    for (Mark& mark : marks_) {
        mark.full->visible = level-- > 0;
        mark.empty->visible = !mark.full->visible;
    }
}
