#include <gtest/gtest.h>

#include <stdexcept>

#include "platform/Application.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/TouchArea.h"
#include "support/Folders.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/widgets/RadioButtons.h"
#include "zblibrary/widgets/ZBPopUp.h"

namespace {

void tap(Point place) {
    Touches::press(0, place);
    Touches::release(0, place);
}

TEST(RadioButtons, KeepOneSelected) {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    Screen::setPixelSize({960, 640});
    std::string heard;
    bool sendsBack = false;
    RadioButtons* radio = nullptr;
    const ButtonStyle look{.look = ButtonStyle::VectorShape{.size = {60, 30}}};
    RadioButtons::Params params{
        .onSelectButton = [&](int index) { heard += "on" + std::to_string(index) + " "; },
        .onDeselectButton =
            [&](int index) {
                heard += "off" + std::to_string(index) + " ";
                if (std::exchange(sendsBack, false)) radio->selectButton(1);
            }};
    for (int i = 0; i < 3; ++i)
        params.buttons.push_back({{.style = look, .onRelease = [&] { heard += "own "; }},
                                  {.style = look, .onRelease = [&] { heard += "tapped "; }}});
    auto& group = Stage::top().add<RadioButtons>(std::move(params));
    radio = &group;
    group.moveTo({100, 100});
    EXPECT_EQ(group.buttons()[2]->contentBounds().center().x, 300);
    EXPECT_TRUE(group.buttons()[0]->currentState());
    tap({200, 100});
    EXPECT_EQ(heard, "off1 on2 tapped ");
    heard.clear();
    tap({200, 100});
    EXPECT_EQ(heard, "own ");
    heard.clear();
    group.deselectButton(2);
    EXPECT_EQ(group.selectedButtonsCount(), 1);
    group.deselectButton(2, true);
    EXPECT_EQ(group.selectedButtonsCount(), 0);
    group.selectButton(2);
    group.selectButton(2);
    EXPECT_EQ(heard, "off2 on2 off2 on2 ");
    EXPECT_THROW(group.selectButton(4), std::out_of_range);
    EXPECT_TRUE(group.buttons()[1]->currentState()) << "nothing has changed";
    heard.clear();
    sendsBack = true;
    group.selectButton(3);
    EXPECT_EQ(heard, "off2 off3 on1 ") << "sent back by whoever heard of it";
    EXPECT_EQ(group.selectedButtonsCount(), 1);
    group.remove();
}

struct Calendar : Group {
    explicit Calendar(std::string& heard) : log(heard) {}
    void clean() { log += "clean "; }
    std::string& log;
};

struct Unfinished : Group {
    Unfinished() { throw std::runtime_error("there is nothing to show"); }
};

// Closes with the back key.
struct Notice : Group {
    Subscription backKey = ZBBackKeyListeners::insertBackKeyListener([] { ZBPopUp::closePopUp(); });
};

TEST(ZBPopUp, KeepsTheBackKeyForItself) {
    Screen::setPixelSize({960, 640});
    ZBBackKeyListeners::start();
    std::string heard;
    const Subscription screen = ZBBackKeyListeners::insertBackKeyListener([&] { heard += "screen "; });
    const auto pressBack = [] {
        Application::handle({"back", false});
        Frame::advance();
    };
    ZBPopUp::openPopUp<Calendar>(heard);
    pressBack();
    ZBPopUp::openPopUp<Notice>();
    pressBack();
    EXPECT_EQ(heard, "clean ");
    pressBack();
    EXPECT_EQ(heard, "clean screen ");
    ZBBackKeyListeners::stop();
}

TEST(ZBPopUp, KeepsAllTouchesUntilItCloses) {
    Screen::setPixelSize({960, 640});
    ZBBackKeyListeners::start();
    std::string heard;
    Group& beneath = Stage::scenes().add<Group>();
    beneath.add<TouchArea>(Rect{0, 0, 480, 320});
    Stage::scenes().onTouch = [&](const Touch&) { return (heard += "beneath ", true); };
    const size_t before = Stage::top().children().size();
    ZBPopUp::openPopUp<Calendar>(heard);
    ZBPopUp::openPopUp<Calendar>(heard);
    EXPECT_EQ(Stage::top().children().size(), before + 1);
    tap({10, 10});
    ZBPopUp::closePopUp([&] { heard += "then "; });
    ZBPopUp::closePopUp([&] { heard += "again "; });
    EXPECT_EQ(heard, "clean clean then again ");
    EXPECT_THROW(ZBPopUp::openPopUp<Unfinished>(), std::runtime_error);
    EXPECT_EQ(Stage::top().children().size(), before);

    heard.clear();
    ZBPopUp::openPopUp<Calendar>(heard).remove();  // as everything else goes
    Frame::advance();
    tap({10, 10});
    ZBPopUp::closePopUp();
    EXPECT_EQ(heard, "clean beneath beneath ");
    Stage::scenes().onTouch = {};
    beneath.remove();
    ZBBackKeyListeners::stop();
}

}  // namespace
