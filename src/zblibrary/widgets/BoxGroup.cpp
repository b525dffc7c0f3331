#include "zblibrary/widgets/BoxGroup.h"

#include "platform/Screen.h"

BoxGroup::BoxGroup(const Params& params) {
    moveTo(params.position);
    const Rect& screen = Screen::geometry().visible;
    const Size size = params.size == Size{} ? Size{screen.width, screen.height} : params.size;
    const Insets& insets = params.style.insets;
    background_ = &insert(newBackground(params.style.background, {size.width - insets.left - insets.right,
                                                                  size.height - insets.top - insets.bottom}));
    background_->moveTo({(insets.left - insets.right) / 2, (insets.top - insets.bottom) / 2});
    if (params.style.border) border_ = &add<BorderGroup>({.style = *params.style.border, .size = size});
}
