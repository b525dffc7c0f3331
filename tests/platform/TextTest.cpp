#include "platform/Text.h"
#include "support/Folders.h"
#include "support/RenderingTest.h"

namespace {

// Every letter is a block as wide as it is high, so that one can tell where it stands.
class Blocks : public Typeface {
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

class Texts : public RenderingTest {
protected:
    Texts() {
        Typeface::setFinder([this](std::string_view name) { return name == "blocks" ? blocks_ : nullptr; });
    }
    ~Texts() override { Typeface::setFinder({}); }

    // Which blocks of 10 by 10 from x, y on are lit, as rows of text.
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
    std::shared_ptr<const Typeface> blocks_ = std::make_shared<Blocks>();
};

}  // namespace

TEST_F(Texts, WrapAndAlign) {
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
    for (const auto& one : cases) {
        auto& text = stage.add<Text>(
            {.text = one.text, .font = "blocks", .size = 10, .width = 50, .align = one.align});
        text.anchor = {0, 0};
        text.moveTo({100, 100});
        EXPECT_EQ(rows(100, 100, 5, 3), one.rows) << one.text;
        stage.clear();
    }
}

TEST_F(Texts, KeepTheirAnchorWhenTheyChange) {
    auto& text = stage.add<Text>({.text = "ab", .font = "blocks", .size = 10});
    text.anchor = {1, 0.5};
    text.moveTo({200, 100});
    EXPECT_EQ(text.contentBounds(), (Rect{180, 90, 20, 20}));
    text.setText("abcd\ne");
    EXPECT_EQ(text.contentBounds(), (Rect{160, 80, 40, 40}));
    EXPECT_EQ(rows(150, 80, 5, 2), ".#### .#... ");
}

TEST_F(Texts, UnknownFontsFallBackToTheSystemsOwn) {
    std::filesystem::create_directories(resources.path() / "assets/Fonts");
    std::filesystem::create_symlink(std::string(kBuiltResources) + "/assets/Fonts/default.ttf",
                                    resources.path() / "assets/Fonts/default.ttf");
    auto& text = stage.add<Text>({.text = "H", .font = "no such font", .size = 100});
    text.moveTo({200, 100});
    draw();
    const Rect place = text.contentBounds();
    int lit = 0;
    for (int x = static_cast<int>(place.x); x < static_cast<int>(place.right()); ++x)
        lit += colorAt(x, 100) != "000";
    EXPECT_GT(lit, place.width * 0.6) << "the bar of the H";
    EXPECT_EQ(colorAt(200, 80), "000") << "between its posts";
}

TEST_F(Texts, LettersLargerThanAPageOfThemAreDrawnSmaller) {
    std::ifstream file(std::string(kBuiltResources) + "/assets/Fonts/default.ttf");
    std::string font{std::istreambuf_iterator<char>(file), {}};
    const size_t entry = font.find("head");
    size_t head = 0;
    for (size_t i = 8; i < 12; ++i) head = head << 8 | static_cast<unsigned char>(font.at(entry + i));
    font.at(head + 18) = 0;
    font.at(head + 19) = static_cast<char>(1000 / 6);  // units in the size of a letter: six times as large
    std::filesystem::create_directories(resources.path() / "assets/Fonts");
    writeText("assets/Fonts/wide.ttf", font);
    const auto wide = Typeface::find("wide");
    for (const char32_t each : {U'A', U'B'}) {
        const Typeface::Glyph letter = wide->glyph(each, 200);
        EXPECT_LE(std::max(letter.uv.right(), letter.uv.bottom()), 1);
        EXPECT_GT(letter.rect.width, 3);
        EXPECT_FALSE(letter.isExact);
    }
}
