#include <GLES2/gl2.h>

#include "Sprites.h"
#include "platform/Picture.h"
#include "platform/Window.h"

namespace {

class Tree : public Contestant {
public:
    Tree() {
        for (const Actor& actor : actors) {
            auto& picture =
                root_.add<Picture>({.image = kSheets[actor.sheet].image, .frameNumber = actor.frame});
            picture.setWidth(side);
            picture.setHeight(side);
        }
    }
    const char* name() const override { return "display tree"; }

    void draw() override {
        for (size_t i = 0; i < actors.size(); ++i) {
            Node& node = *root_.children()[i];
            node.moveTo({actors[i].x, actors[i].y});
            node.rotation = actors[i].degrees;
        }
        Window::paint(root_);
        glFinish();
    }

private:
    Group root_;
};

}  // namespace

std::unique_ptr<Contestant> makeTree() { return std::make_unique<Tree>(); }
