#include "zblibrary/widgets/BoxGroup.h"

BoxGroup::BoxGroup(const Params& params) {
    const Rect area = panelArea(params.position, params.size);
    const Size size{area.width, area.height};
    moveTo(area.center());
    const Insets& insets = params.style.insets;
    background_ = &insert(newBackground(params.style.background, {size.width - insets.left - insets.right,
                                                                  size.height - insets.top - insets.bottom}));
    background_->moveTo({(insets.left - insets.right) / 2, (insets.top - insets.bottom) / 2});
    if (params.style.border) border_ = &add<BorderGroup>({.style = *params.style.border, .size = size});
}
