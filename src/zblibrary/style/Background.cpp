#include "zblibrary/style/Background.h"

#include "platform/Screen.h"
#include "zblibrary/core/ZBUtil.h"

namespace {

struct Maker {
    Size size;
    bool coversScreen;  // nobody has asked for a size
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
        const Tiling& own = params.tiling;
        const bool hasOwnSize =
            own.width > 0 || own.height > 0 || own.horizontalTiles > 0 || own.verticalTiles > 0;
        if (!coversScreen || !hasOwnSize) {
            params.tiling.width = size.width;
            params.tiling.height = size.height;
        }
        return std::make_unique<TiledImage>(params);
    }
};

}  // namespace

std::unique_ptr<Node> newBackground(const BackgroundStyle& style, Optional<Size> given) {
    const Rect& screen = Screen::geometry().visible;
    const bool coversScreen = !given;
    const Size size = given.value_or(Size{screen.width, screen.height});
    auto background = std::visit(Maker{size, coversScreen, style.constrainScale}, style.fill);
    if (coversScreen) background->moveTo(screen.center());
    return background;
}
