/*
 * Draws the sprites through the display tree: the constructor adds one picture per sprite, and
 * each draw copies positions and angles into these nodes before painting the root. Child i belongs
 * to sprite i, so the sprite list must be filled beforehand and keep its order and length.
 */
#include <GLES2/gl2.h>

#include "Sprites.h"
#include "platform/Picture.h"
#include "platform/Window.h"

namespace {

class Tree : public SpriteRenderer {
public:
    Tree() {
        for (const MovingSprite& sprite : movingSprites) {
            auto& picture =
                root_.add<Picture>({.image = kSheets[sprite.sheet].image, .frameNumber = sprite.frame});
            picture.setWidth(spriteSize);
            picture.setHeight(spriteSize);
        }
    }
    const char* name() const override { return "display tree"; }

    void draw() override {
        for (size_t i = 0; i < movingSprites.size(); ++i) {
            Node& node = *root_.children()[i];
            node.moveTo({movingSprites[i].x, movingSprites[i].y});
            node.rotation = movingSprites[i].degrees;
        }
        Window::paint(root_);
        glFinish();
    }

private:
    Group root_;
};

}  // namespace

std::unique_ptr<SpriteRenderer> makeTree() { return std::make_unique<Tree>(); }
