#include <gtest/gtest.h>

#include "platform/Device.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/Folders.h"
#include "zblibrary/controls/TextField.h"

namespace {

class TextFields : public testing::Test {
protected:
    TextFields() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::start({960, 640});
    }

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
        const Rect background = group->children().front()->bounds();
        EXPECT_LE(background.y, group->children().back()->bounds().y) << text;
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

TEST_F(TextFields, OnlyShowTheirTextOnAWindowsPhone) {
    deviceInfo.system = "winphone";
    auto& field = Stage::scenes().add<TextField>({.position = {100, 100}});
    tap({100, 100});
    EXPECT_FALSE(field.isEditing());
    field.remove();
    deviceInfo = {};
}

}  // namespace
