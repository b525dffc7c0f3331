#include "zblibrary/widgets/DiscreteIndicator.h"

DiscreteIndicator::DiscreteIndicator(const Params& params) {
    moveTo(params.position);
    Point place;
    for (const Level& level : params.levels) {
        Group& mark = add<Group>();
        mark.moveTo(place);
        marks_.push_back({&mark.add<Image>(level.emptyImage), &mark.add<Image>(level.fullImage)});
        place = place + params.offset;
    }
    setLevel(params.initialLevel);
}

void DiscreteIndicator::setLevel(int level) {
    for (Mark& mark : marks_) {
        mark.full->visible = level-- > 0;
        mark.empty->visible = !mark.full->visible;
    }
}
