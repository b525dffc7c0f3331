#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Device.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/Folders.h"
#include "zblibrary/controls/TextField.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/scroll/ScrollView.h"

namespace {

class TextFields : public testing::Test {
protected:
    TextFields() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::setPixelSize({960, 640});
        ZBBackKeyListeners::start();
    }
    ~TextFields() override { ZBBackKeyListeners::stop(); }

    static std::string linesOf(const Group& group) {
        std::string lines;
        for (const auto& child : group.children())
            if (child->kind() == "text") lines += std::string(child->caption()) + "|";
        return lines;
    }
    static void tap(Point place) {
        Touches::press(0, place);
        Touches::release(0, place);
    }
};

TEST_F(TextFields, BreakLinesAfterSpacesAndHyphens) {
    const std::pair<const char*, const char*> cases[] = {
        {"one", "one|"},
        {"", ""},
        {"-5 and so on, and on", "-5 and so on, |and on|"},
        {"a well-known-mountain-road", "a well-known-|mountain-|road|"},
        {"one\n\n  two", "one|two|"},
        {"Donaudampfschifffahrtsgesellschaft it is", "Donaudampfschifffahrtsgesellschaft |it is|"},
    };
    for (const auto& [text, lines] : cases) {
        const auto group = autoWrappedText({.text = text, .size = 12, .width = 85});
        EXPECT_EQ(linesOf(*group), lines);
        const Rect background = group->children().front()->contentBounds();
        EXPECT_LE(background.y, group->children().back()->contentBounds().y) << text;
    }
}

TEST_F(TextFields, AreChangedInABoxThatATapOpensAndCloses) {
    std::string told;
    auto& field =
        Stage::scenes().add<TextField>({.text = {.text = "Diru"},
                                        .position = {100, 100},
                                        .maxLength = 6,
                                        .callback = [&](const std::string& text) { told += text + " "; }});
    tap({100, 100});
    EXPECT_TRUE(field.isEditing());
    TextInput::erase();
    TextInput::type("é");
    TextInput::type("é");  // one byte too many
    EXPECT_EQ(field.text(), "Diré");
    EXPECT_EQ(told, "Dir Diré Diré ");
    TextInput::type("\n");
    EXPECT_FALSE(field.isEditing());
    EXPECT_EQ(field.text(), "Diré");

    tap({100, 100});
    EXPECT_TRUE(field.isEditing());
    tap({300, 300});
    EXPECT_FALSE(field.isEditing());
    told.clear();
    field.setText("Deze the fairy");
    field.openInput();
    TextInput::erase();
    EXPECT_EQ(told, "Deze  ") << "what was typed, not what was set";
    TextInput::submit();
    EXPECT_FALSE(TextInput::isOpen());

    const size_t before = Stage::top().children().size();
    tap({100, 100});
    field.remove();
    Frame::advance();
    EXPECT_FALSE(TextInput::isOpen());
    EXPECT_EQ(Stage::top().children().size(), before);
}

TEST_F(TextFields, CloseTheirBoxWhenTheTapBecomesADragOrTheBackKeyComes) {
    auto& view = Stage::scenes().add<ScrollView>({.frame = {0, 0, 300, 200}, .scrollHeight = 900});
    auto& field = view.content().add<TextField>({.text = {.text = "Diru"}, .position = {100, 100}});
    Touches::press(0, {100, 100});
    Touches::move(0, {100, 60});
    EXPECT_FALSE(field.isEditing());
    Touches::release(0, {100, 60});

    int asked = 0;
    const auto screen = ZBBackKeyListeners::insertBackKeyListener([&] { ++asked; });
    field.openInput();
    for (const bool isOpen : {true, false}) {
        EXPECT_EQ(field.isEditing(), isOpen);
        Application::handle({"back", false});
        EXPECT_EQ(asked, isOpen ? 0 : 1);
    }
    view.remove();
}

TEST_F(TextFields, AreTypedIntoAlsoWhenTheirBoxHasGoneWithTheStage) {
    std::string typed;
    TextInput input({.text = "a", .onEdit = [&](const std::string& text) { typed = text; }});
    Stage::top().clear();
    TextInput::type("b");
    input.setRect({0, 0, 10, 10});
    EXPECT_EQ(typed, "ab");
}

TEST_F(TextFields, CloseTheBoxOfTheOneBefore) {
    auto& first = Stage::scenes().add<TextField>({.text = {.text = "a"}, .position = {100, 100}});
    auto& second = Stage::scenes().add<TextField>({.text = {.text = "b"}, .position = {100, 200}});
    first.openInput();
    second.openInput();
    EXPECT_FALSE(first.isEditing());
    TextInput::type("!");
    EXPECT_EQ(first.text() + second.text(), "ab!");
    first.remove();
    second.remove();
}

TEST_F(TextFields, OpenTheirBoxWhereTheLinesAre) {
    auto& field = Stage::scenes().add<TextField>(
        {.text = {.text = "sand sand sand sand sand sand", .width = 40}, .position = {100, 200}});
    const double middle = field.contentBounds().center().y;
    const auto box = [] { return Stage::top().children().front()->contentBounds().center().y; };
    field.openInput();
    EXPECT_NEAR(box(), middle, 1);
    for (int i = 0; i < 5; ++i) TextInput::erase();
    EXPECT_GT(box(), middle + 5) << "one line less, and the last one stays in its place";
    field.remove();
    Frame::advance();
}

TEST_F(TextFields, OnlyShowTheirTextOnAWindowsPhone) {
    deviceInfo.system = "winphone";
    auto& field = Stage::scenes().add<TextField>({.position = {100, 100}});
    tap({100, 100});
    EXPECT_FALSE(field.isEditing());
    field.remove();
    deviceInfo = {};
}

}  // namespace
