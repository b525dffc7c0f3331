#include "platform/Text.h"
#include "support/Folders.h"
#include "support/RenderingTest.h"

namespace {

// Draws each letter except the space as a square, so that tests can check its position.
class BlockTypeface : public Typeface {
public:
    double ascent() const override { return 1; }
    double lineHeight() const override { return 2; }
    double advance(char32_t, char32_t) const override { return 1; }
    Glyph glyph(char32_t letter, double) const override {
        return {.texture = letter == ' ' ? nullptr : &white_, .uv = {0, 0, 1, 1}, .rect = {0, -1, 1, 1}};
    }

private:
    Texture white_{{1, 1, {255, 255, 255, 255}}};
};

class TextTest : public RenderingTest {
protected:
    TextTest() {
        Typeface::setFinder([this](std::string_view name) { return name == "blocks" ? blocks_ : nullptr; });
    }
    ~TextTest() override { Typeface::setFinder({}); }

    // Returns which positions contain a letter ('#') or not ('.'), with a space after each row.
    std::string rows(int x, int y, int columns, int count) {
        draw();
        std::string text;
        for (int row = 0; row < count; ++row) {
            for (int column = 0; column < columns; ++column)
                text += colorAt(x + column * 10 + 5, y + row * 20 + 5) == "000" ? '.' : '#';
            text += ' ';
        }
        return text;
    }

private:
    std::shared_ptr<const Typeface> blocks_ = std::make_shared<BlockTypeface>();
};

}  // namespace

TEST_F(TextTest, WrapsAndAligns) {
    const struct {
        const char* text;
        Text::Align align;
        const char* rows;
    } cases[] = {
        {"ab cde f", Text::Align::kLeft, "##... ###.# ..... "},
        {"ab cde f", Text::Align::kRight, "...## ###.# ..... "},
        {"a\n\nb", Text::Align::kCenter, "..#.. ..... ..#.. "},
        {"abcdefg", Text::Align::kLeft, "##### ##... ..... "},
        {"abcde f", Text::Align::kLeft, "##### #.... ..... "},
        {"\xC3\xA9t\xC3\xA9 \xFF", Text::Align::kLeft, "###.# ..... ..... "},
        {"", Text::Align::kLeft, "..... ..... ..... "},
    };
    for (const auto& each : cases) {
        auto& text = stage.add<Text>(
            {.text = each.text, .font = "blocks", .size = 10, .width = 50, .align = each.align});
        text.anchor = {0, 0};
        text.moveTo({100, 100});
        EXPECT_EQ(rows(100, 100, 5, 3), each.rows) << each.text;
        stage.clear();
    }
}

TEST_F(TextTest, KeepsItsAnchorWhenTheTextChanges) {
    auto& text = stage.add<Text>({.text = "ab", .font = "blocks", .size = 10});
    text.anchor = {1, 0.5};
    text.moveTo({200, 100});
    EXPECT_EQ(text.contentBounds(), (Rect{180, 90, 20, 20}));
    text.setText("abcd\ne");
    EXPECT_EQ(text.contentBounds(), (Rect{160, 80, 40, 40}));
    EXPECT_EQ(rows(150, 80, 5, 2), ".#### .#... ");
}

TEST_F(TextTest, UsesTheDefaultFontIfAFontIsUnknown) {
    std::filesystem::create_directories(resources.path() / "assets/Fonts");
    std::filesystem::create_symlink(std::string(kBuiltResources) + "/assets/Fonts/default.ttf",
                                    resources.path() / "assets/Fonts/default.ttf");
    auto& text = stage.add<Text>({.text = "H", .font = "no such font", .size = 100});
    text.moveTo({200, 100});
    draw();
    const Rect bounds = text.contentBounds();
    int lit = 0;
    for (int x = static_cast<int>(bounds.x); x < static_cast<int>(bounds.right()); ++x)
        lit += colorAt(x, 100) != "000";
    EXPECT_GT(lit, bounds.width * 0.6) << "the bar of the H";
    EXPECT_EQ(colorAt(200, 80), "000") << "above the bar of the H";
}

TEST_F(TextTest, RendersLettersSmallerThatDoNotFitOnAPage) {
    std::ifstream file(std::string(kBuiltResources) + "/assets/Fonts/default.ttf");
    std::string font{std::istreambuf_iterator<char>(file), {}};
    const size_t tableEntry = font.find("head");
    size_t tableOffset = 0;
    for (size_t i = 8; i < 12; ++i)
        tableOffset = tableOffset << 8 | static_cast<unsigned char>(font.at(tableEntry + i));
    font.at(tableOffset + 18) = 0;
    // default.ttf has 1000 units per em. With a sixth of them, its letters are six times as large.
    font.at(tableOffset + 19) = static_cast<char>(1000 / 6);
    std::filesystem::create_directories(resources.path() / "assets/Fonts");
    writeText("assets/Fonts/wide.ttf", font);
    const auto wide = Typeface::find("wide");
    for (const char32_t letter : {U'A', U'B'}) {
        const Typeface::Glyph glyph = wide->glyph(letter, 200);
        EXPECT_LE(std::max(glyph.uv.right(), glyph.uv.bottom()), 1);
        EXPECT_GT(glyph.rect.width, 3);
        EXPECT_FALSE(glyph.isExact);
    }
}
