#include "zblibrary/style/Background.h"

#include "platform/Screen.h"
#include "zblibrary/core/ZBUtil.h"

namespace {

struct BackgroundFactory {
    Size size;
    bool coversScreen;  // true if no size was requested
    bool constrainScale;

    std::unique_ptr<Node> operator()(const Color& color) const {
        return std::make_unique<Rectangle>(Rectangle::Params{.size = size, .fill = color});
    }
    std::unique_ptr<Node> operator()(const Gradient& gradient) const {
        return std::make_unique<Rectangle>(Rectangle::Params{.size = size, .fill = gradient});
    }
    std::unique_ptr<Node> operator()(const ImageParams& params) const {
        auto image = std::make_unique<Image>(params);
        if (constrainScale) return image;
        if (coversScreen) {
            image->scaleTo(fillProportion(size, {image->width(), image->height()}));
        } else {
            image->setWidth(size.width);
            image->setHeight(size.height);
        }
        return image;
    }
    std::unique_ptr<Node> operator()(TiledImage::Params params) const {
        const Tiling& tiling = params.tiling;
        const bool hasOwnSize =
            tiling.width > 0 || tiling.height > 0 || tiling.horizontalTiles > 0 || tiling.verticalTiles > 0;
        if (!coversScreen || !hasOwnSize) {
            params.tiling.width = size.width;
            params.tiling.height = size.height;
        }
        return std::make_unique<TiledImage>(params);
    }
};

}  // namespace

std::unique_ptr<Node> newBackground(const BackgroundStyle& style, Optional<Size> requestedSize) {
    const Rect& screen = Screen::geometry().visible;
    const bool coversScreen = !requestedSize;
    const Size size = requestedSize.value_or(Size{screen.width, screen.height});
    auto background = std::visit(BackgroundFactory{size, coversScreen, style.constrainScale}, style.fill);
    if (coversScreen) background->moveTo(screen.center());
    return background;
}
