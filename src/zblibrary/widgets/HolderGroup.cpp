#include "zblibrary/widgets/HolderGroup.h"

#include <fmt/format.h>

#include <stdexcept>

HolderGroup::HolderGroup(const Params& params) {
    const HolderStyle& style = params.style;
    moveTo(params.position);
    try {
        if (const auto* image = std::get_if<ImageParams>(&style.background))
            background_ = &add<Image>(*image);
        else
            background_ = &add<TiledImage>(std::get<TiledImage::Params>(style.background));
    } catch (const std::exception& error) {
        throw std::runtime_error(
            fmt::format("ERROR : ZBStyle : newHolder - Cant find holder background\n{}", error.what()));
    }
    label_ = &add<StyledText>({.style = style.text,
                               .label = params.label,
                               .position = style.offset,
                               .anchor = style.anchor,
                               .width = style.textWidth,
                               .height = style.textHeight,
                               .align = style.align});
}
