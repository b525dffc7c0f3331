#include <memory>

#include "platform/Callback.h"
#include "platform/Mask.h"
#include "platform/Painter.h"
#include "platform/Shape.h"
#include "support/RenderingTest.h"

namespace {

Pixels grey(std::uint8_t value) { return {1, 1, {value, value, value, 255}}; }

// A square with its own texture.
struct Square : Node {
    std::unique_ptr<Texture> texture = std::make_unique<Texture>(grey(255));

    void draw(Painter& painter) const override { painter.drawTexture(*texture, {0, 0, 1, 1}, box()); }
    Rect box() const override { return {0, 0, 20, 20}; }
    std::string_view kind() const override { return "square"; }
};

}  // namespace

TEST_F(RenderingTest, PaintsOnlyIfSomethingHasChanged) {
    auto& square = stage.add<Square>();
    square.moveTo({100, 100});
    stage.add<Rectangle>({.size = {100, 100}, .fill = Color{0, 0.5, 0}, .position = {300, 100}});
    auto& masked = stage.add<Group>();
    masked.add<Rectangle>({.size = {50, 50}, .fill = Color{0, 0, 0.5}, .position = {100, 250}});

    const struct {
        const char* what;
        Callback<void()> apply;
    } changes[] = {
        {"the first frame", [] {}},
        {"a position", [&] { square.x += 1; }},
        {"an alpha", [&] { square.alpha = 0.5; }},
        {"a tint",
         [&] {
             square.tint = {1, 0, 0};
         }},
        {"a blend mode",
         [&] {
             square.moveTo({290, 90});
             square.blend = Blend::kAdditive;
         }},
        {"the order of the nodes", [&] { square.toFront(); }},
        {"the pixels of a texture", [&] { square.texture->write(0, 0, grey(50)); }},
        {"a new texture, perhaps at the address of the old one",
         [&] {
             square.texture.reset();
             square.texture = std::make_unique<Texture>(grey(150));
         }},
        {"a mask",
         [&] {
             masked.mask = Mask::rectangle({90, 240, 20, 20});
         }},
        {"the position of a mask", [&] { masked.mask->x += 3; }},
        {"the position of a masked group", [&] { masked.x += 10; }},
        {"a removed mask", [&] { masked.mask = nullptr; }},
        {"the window's size", [] { Window::resize(240, 160); }},
        {"an invisible root", [&] { stage.visible = false; }},
    };
    std::vector<std::uint8_t> before;
    for (const auto& [what, apply] : changes) {
        apply();
        EXPECT_TRUE(Window::paintIfChanged(stage)) << what;
        const std::vector<std::uint8_t> after = Window::pixels().rgba;
        EXPECT_TRUE(after != before) << what;
        EXPECT_FALSE(Window::paintIfChanged(stage)) << what << ", painted again without a change";
        before = after;
    }
    Window::invalidate();
    EXPECT_TRUE(Window::paintIfChanged(stage));
    Window::resize(480, 320);
}
