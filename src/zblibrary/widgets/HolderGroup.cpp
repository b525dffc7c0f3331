#include "zblibrary/widgets/HolderGroup.h"

#include "platform/Screen.h"

HolderGroup::HolderGroup(const Params& params) {
    const HolderStyle& style = params.style;
    const Rect& screen = Screen::geometry().visible;
    moveTo(params.position.value_or(Point{screen.right(), screen.y}));
    background_ = withErrorContext("newHolder - Cant find holder background", [&]() -> Node* {
        if (const auto* image = std::get_if<ImageParams>(&style.background)) return &add<Image>(*image);
        return &add<TiledImage>(std::get<TiledImage::Params>(style.background));
    });
    label_ = &add<StyledText>({.style = style.text,
                               .label = params.label,
                               .position = style.offset,
                               .anchor = style.anchor,
                               .width = style.textWidth,
                               .height = style.textHeight,
                               .align = style.align});
    box_ = Group::box();
}
