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

std::unique_ptr<Node> newPlate(const std::string& name) {
    auto node = std::make_unique<Rectangle>(Rectangle::Params{.size = {100, 40}});
    node->name = name;
    return node;
}

struct LegacyWidgetsTest : testing::Test {
    LegacyWidgetsTest() { Files::setFolder(Files::Folder::kResources, kBuiltResources); }
    ~LegacyWidgetsTest() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }
    static std::string visibleChildren(const Group& button) {
        std::string names;
        for (const auto& child : button.children())
            if (child->visible) names += child->name;
        return names;
    }
    Group& scene = Stage::scenes();
    std::string log;
};

constexpr Point kInside{100, 100}, kOutside{300, 300};

}  // namespace

TEST_F(LegacyWidgetsTest, LegacyButtonHandlesATouchOnlyIfItsCallbackReturnsTrue) {
    Node& beneath = scene.insert(newPlate("beneath"));
    beneath.moveTo(kInside);
    beneath.onTouch = [this](const Touch&) {
        log += "beneath ";
        return true;
    };
    bool handlesTouch = false;
    LegacyButton& button = scene.add<LegacyButton>(
        {.defaultSrc = newPlate("up"),
         .overSrc = newPlate("down"),
         .position = kInside,
         .onEvent = [&](const LegacyButton::Event& event) {
             EXPECT_EQ(event.position, (Point{50, 20}));
             log += event.phase == LegacyButton::Event::Phase::kPress ? "press " : "release ";
             return handlesTouch;
         }});
    Touches::press(0, kInside);
    EXPECT_EQ(visibleChildren(button), "down");
    Touches::release(0, kInside);
    EXPECT_EQ(std::exchange(log, ""), "press beneath release beneath ");
    handlesTouch = true;
    Touches::press(0, kInside);
    Touches::cancelAll();  // must not send kRelease
    EXPECT_EQ(log.substr(0, 14), "press beneath ");
    EXPECT_EQ(log.find("release"), std::string::npos);

    button.setSelected(true);
    EXPECT_EQ(visibleChildren(button), "down");
    Touches::press(0, kInside);
    EXPECT_EQ(visibleChildren(button), "up");
    Touches::move(0, kOutside);
    EXPECT_EQ(visibleChildren(button), "down");
    Touches::release(0, kOutside);
    EXPECT_EQ(log.find("release"), std::string::npos);

    log.clear();
    Touches::press(0, kInside);
    button.isActive = false;  // while it is pressed
    Touches::release(0, kInside);
    EXPECT_EQ(visibleChildren(button), "down");
    Touches::press(0, kInside);
    EXPECT_EQ(visibleChildren(button), "down");
    Touches::release(0, kInside);
    EXPECT_EQ(log, "press beneath beneath beneath ");
}

TEST_F(LegacyWidgetsTest, LegacyButtonIsReleasedIfItsCallbackCancelsTheTouch) {
    const auto& button = scene.add<LegacyButton>({.defaultSrc = newPlate("up"),
                                                  .overSrc = newPlate("down"),
                                                  .position = kInside,
                                                  .onPress = [](auto&) {
                                                      Touches::cancelAll();  // as an opening dialog does
                                                      return true;
                                                  }});
    Touches::press(0, kInside);
    EXPECT_EQ(visibleChildren(button), "up");
}

TEST_F(LegacyWidgetsTest, LegacyToggleShowsTheNextButtonAfterEachRelease) {
    std::vector<LegacyToggle::Button> buttons;
    for (const char* name : {"a", "b", "c"})
        buttons.push_back({newPlate(name), newPlate(name), {}, [this, name] { log += name; }});
    scene.add<LegacyToggle>(std::move(buttons), size_t{1}).moveTo(kInside);
    for (int i = 0; i < 4; ++i) {
        Touches::press(0, kInside);
        Touches::release(0, kInside);
    }
    EXPECT_EQ(log, "bcab");
    EXPECT_THROW(LegacyToggle({}), std::invalid_argument);
}

TEST_F(LegacyWidgetsTest, LegacyToggleWorksOnTopOfADraggableMap) {
    auto& scroll = scene.add<MapScrollGroup>({.borders = {0, 0, 400, 300}, .extent = {0, 0, 1000, 1000}});
    std::vector<LegacyToggle::Button> buttons;
    for (const char* name : {"a", "b"})
        buttons.push_back({newPlate(name), newPlate(name), {}, [this, name] { log += name; }});
    scene.add<LegacyToggle>(std::move(buttons)).moveTo(kInside);
    for (int i = 0; i < 3; ++i) {
        Touches::press(0, kInside);
        Touches::release(0, kInside);
    }
    EXPECT_EQ(log, "aba");
    Touches::press(0, kInside);
    Touches::move(0, kInside - Point{0, 60});
    Frame::advance();
    EXPECT_EQ(scroll.map().position(), (Point{0, -60}));
    Touches::release(0, kInside - Point{0, 60});
    EXPECT_EQ(log, "aba");
}

TEST_F(LegacyWidgetsTest, LegacyLabelDerivesItsShadowFromTheTextColor) {
    for (const auto& [color, alpha] : {std::pair(Color{1, 1, 1}, 128), std::pair(Color{0, 0, 0}, 20)}) {
        const LegacyLabel label(
            {.text = "More Games", .textColor = color, .shadow = true, .shadowOffSetY = -1});
        const Node& shadow = *label.children().front();
        EXPECT_EQ(shadow.tint, (Color{0, 0, 0, static_cast<float>(alpha) / 255}));
        EXPECT_EQ(shadow.y, -1);
    }
}

TEST_F(LegacyWidgetsTest, ParagraphBreaksLinesByCharacterCount) {
    const struct {
        const char* text;
        const char* lines;
    } cases[] = {{"aa bb cc", "aa bb |cc |"},
                 {"endless a", "|endless |a |"},  // a first word that is too long comes after an empty line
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
