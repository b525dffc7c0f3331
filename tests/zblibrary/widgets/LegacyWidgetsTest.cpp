#include <gtest/gtest.h>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "zblibrary/scroll/MapScrollGroup.h"
#include "zblibrary/widgets/LegacyLabel.h"
#include "zblibrary/widgets/LegacyToggle.h"
#include "zblibrary/widgets/Paragraph.h"

namespace {

std::unique_ptr<Node> plate(const std::string& name) {
    auto node = std::make_unique<Rectangle>(Rectangle::Params{.size = {100, 40}});
    node->name = name;
    return node;
}

struct LegacyWidgets : testing::Test {
    LegacyWidgets() { Files::setFolder(Files::Folder::kResources, kBuiltResources); }
    ~LegacyWidgets() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }
    static std::string shown(const Group& button) {
        std::string names;
        for (const auto& child : button.children())
            if (child->visible) names += child->name;
        return names;
    }
    Group& scene = Stage::scenes();
    std::string heard;
};

constexpr Point kOnIt{100, 100}, kBesideIt{300, 300};

}  // namespace

TEST_F(LegacyWidgets, KeepATouchOnlyWhenTheyAreAskedTo) {
    Node& beneath = scene.insert(plate("beneath"));
    beneath.moveTo(kOnIt);
    beneath.onTouch = [this](const Touch&) {
        heard += "beneath ";
        return true;
    };
    bool keeps = false;
    LegacyButton& button = scene.add<LegacyButton>(
        {.defaultSrc = plate("up"),
         .overSrc = plate("down"),
         .position = kOnIt,
         .onEvent = [&](const LegacyButton::Event& event) {
             EXPECT_EQ(event.position, (Point{50, 20}));
             heard += event.phase == LegacyButton::Event::Phase::kPress ? "press " : "release ";
             return keeps;
         }});
    Touches::press(0, kOnIt);
    EXPECT_EQ(shown(button), "down");
    Touches::release(0, kOnIt);
    EXPECT_EQ(std::exchange(heard, ""), "press beneath release beneath ");
    keeps = true;
    Touches::press(0, kOnIt);
    Touches::cancelAll();  // no release
    EXPECT_EQ(heard.substr(0, 14), "press beneath ");
    EXPECT_EQ(heard.find("release"), std::string::npos);

    button.setSelected(true);
    EXPECT_EQ(shown(button), "down");
    Touches::press(0, kOnIt);
    EXPECT_EQ(shown(button), "up");
    Touches::move(0, kBesideIt);
    EXPECT_EQ(shown(button), "down");
    Touches::release(0, kBesideIt);
    EXPECT_EQ(heard.find("release"), std::string::npos);

    heard.clear();
    Touches::press(0, kOnIt);
    button.isActive = false;  // while it is held
    Touches::release(0, kOnIt);
    EXPECT_EQ(shown(button), "down");
    Touches::press(0, kOnIt);
    EXPECT_EQ(shown(button), "down");
    Touches::release(0, kOnIt);
    EXPECT_EQ(heard, "press beneath beneath beneath ");
}

TEST_F(LegacyWidgets, ShowTheNextButtonAtEachRelease) {
    std::vector<LegacyToggle::Button> buttons;
    for (const char* name : {"a", "b", "c"})
        buttons.push_back({plate(name), plate(name), {}, [this, name] { heard += name; }});
    scene.add<LegacyToggle>(std::move(buttons), size_t{1}).moveTo(kOnIt);
    for (int i = 0; i < 4; ++i) {
        Touches::press(0, kOnIt);
        Touches::release(0, kOnIt);
    }
    EXPECT_EQ(heard, "bcab");
    EXPECT_THROW(LegacyToggle({}), std::invalid_argument);
}

TEST_F(LegacyWidgets, ToggleOverAMapThatMovesUnderTheSameFinger) {
    auto& scroll = scene.add<MapScrollGroup>({.borders = {0, 0, 400, 300}, .extent = {0, 0, 1000, 1000}});
    std::vector<LegacyToggle::Button> buttons;
    for (const char* name : {"a", "b"})
        buttons.push_back({plate(name), plate(name), {}, [this, name] { heard += name; }});
    scene.add<LegacyToggle>(std::move(buttons)).moveTo(kOnIt);
    for (int i = 0; i < 3; ++i) {
        Touches::press(0, kOnIt);
        Touches::release(0, kOnIt);
    }
    EXPECT_EQ(heard, "aba");
    Touches::press(0, kOnIt);
    Touches::move(0, kOnIt - Point{0, 60});
    Frame::advance();
    EXPECT_EQ(scroll.map().position(), (Point{0, -60}));
    Touches::release(0, kOnIt - Point{0, 60});
    EXPECT_EQ(heard, "aba");
}

TEST_F(LegacyWidgets, CastTheShadowThatSuitsTheirColour) {
    for (const auto& [color, alpha] : {std::pair(Color{1, 1, 1}, 128), std::pair(Color{0, 0, 0}, 20)}) {
        const LegacyLabel label(
            {.text = "More Games", .textColor = color, .shadow = true, .shadowOffSetY = -1});
        const Node& shadow = *label.children().front();
        EXPECT_EQ(shadow.tint, (Color{0, 0, 0, static_cast<float>(alpha) / 255}));
        EXPECT_EQ(shadow.y, -1);
    }
}

TEST_F(LegacyWidgets, BreakParagraphsByLetters) {
    const struct {
        const char* text;
        const char* lines;
    } cases[] = {
        {"aa bb cc", "aa bb |cc |"},
        {"endless a", "|endless |a |"},  // as ever, an empty line before a first word that is too long
        {"aé bé \n c", "aé bé |c |"},
        {"", "|"}};
    for (const auto& each : cases) {
        const Paragraph paragraph({.text = each.text, .width = 5, .size = 10});
        std::string lines;
        for (const auto& line : paragraph.children()) lines += std::string(line->caption()) + "|";
        EXPECT_EQ(lines, each.lines);
        EXPECT_EQ(paragraph.children().back()->y, 10.0 * static_cast<double>(paragraph.children().size()));
    }
}
