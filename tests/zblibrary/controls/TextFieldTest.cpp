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

class TextFieldTest : public testing::Test {
protected:
    TextFieldTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::setPixelSize({960, 640});
        ZBBackKeyListeners::start();
    }
    ~TextFieldTest() override { ZBBackKeyListeners::stop(); }

    static std::string linesOf(const Group& group) {
        std::string lines;
        for (const auto& child : group.children())
            if (child->kind() == "text") lines += std::string(child->caption()) + "|";
        return lines;
    }
    static void tap(Point position) {
        Touches::press(0, position);
        Touches::release(0, position);
    }
};

TEST_F(TextFieldTest, BreaksLinesAfterSpacesAndHyphens) {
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

TEST_F(TextFieldTest, OpensAndClosesItsInputWhenThePlayerTaps) {
    std::string log;
    auto& field =
        Stage::scenes().add<TextField>({.text = {.text = "Diru"},
                                        .position = {100, 100},
                                        .maxLength = 6,
                                        .callback = [&](const std::string& text) { log += text + " "; }});
    tap({100, 100});
    EXPECT_TRUE(field.isEditing());
    TextInput::erase();
    TextInput::type("é");
    TextInput::type("é");  // ignored: the text would be one byte too long
    EXPECT_EQ(field.text(), "Diré");
    EXPECT_EQ(log, "Dir Diré Diré ");
    TextInput::type("\n");
    EXPECT_FALSE(field.isEditing());
    EXPECT_EQ(field.text(), "Diré");

    tap({100, 100});
    EXPECT_TRUE(field.isEditing());
    tap({300, 300});
    EXPECT_FALSE(field.isEditing());
    log.clear();
    field.setText("Deze the fairy");
    field.openInput();
    TextInput::erase();
    EXPECT_EQ(log, "Deze  ") << "only edits by the player call the callback";
    TextInput::submit();
    EXPECT_FALSE(TextInput::isOpen());

    const size_t before = Stage::top().children().size();
    tap({100, 100});
    field.remove();
    Frame::advance();
    EXPECT_FALSE(TextInput::isOpen());
    EXPECT_EQ(Stage::top().children().size(), before);
}

TEST_F(TextFieldTest, ClosesItsInputWhenDraggedOrOnTheBackKey) {
    auto& view = Stage::scenes().add<ScrollView>({.frame = {0, 0, 300, 200}, .scrollHeight = 900});
    auto& field = view.content().add<TextField>({.text = {.text = "Diru"}, .position = {100, 100}});
    Touches::press(0, {100, 100});
    Touches::move(0, {100, 60});
    EXPECT_FALSE(field.isEditing());
    Touches::release(0, {100, 60});

    int screenBackKeys = 0;
    const auto screen = ZBBackKeyListeners::insertBackKeyListener([&] { ++screenBackKeys; });
    field.openInput();
    for (const bool isOpen : {true, false}) {
        EXPECT_EQ(field.isEditing(), isOpen);
        Application::handle({"back", false});
        EXPECT_EQ(screenBackKeys, isOpen ? 0 : 1);
    }
    view.remove();
}

TEST_F(TextFieldTest, TextInputStillWorksAfterItsNodeWasRemoved) {
    std::string typed;
    TextInput input({.text = "a", .onEdit = [&](const std::string& text) { typed = text; }});
    Stage::top().clear();
    TextInput::type("b");
    input.setRect({0, 0, 10, 10});
    EXPECT_EQ(typed, "ab");
}

TEST_F(TextFieldTest, ClosesTheInputOfThePreviousField) {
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

TEST_F(TextFieldTest, OpensItsInputOverItsLines) {
    auto& field = Stage::scenes().add<TextField>(
        {.text = {.text = "sand sand sand sand sand sand", .width = 40}, .position = {100, 200}});
    const double middle = field.contentBounds().center().y;
    const auto box = [] { return Stage::top().children().front()->contentBounds().center().y; };
    field.openInput();
    EXPECT_NEAR(box(), middle, 1);
    for (int i = 0; i < 5; ++i) TextInput::erase();
    EXPECT_GT(box(), middle + 5) << "one line less, and the last line stays in place";
    field.remove();
    Frame::advance();
}

TEST_F(TextFieldTest, IsReadOnlyOnWindowsPhone) {
    deviceInfo.system = "winphone";
    auto& field = Stage::scenes().add<TextField>({.position = {100, 100}});
    tap({100, 100});
    EXPECT_FALSE(field.isEditing());
    field.remove();
    deviceInfo = {};
}

}  // namespace
