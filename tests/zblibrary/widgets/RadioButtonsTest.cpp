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

void tap(Point position) {
    Touches::press(0, position);
    Touches::release(0, position);
}

TEST(RadioButtons, KeepsOneButtonSelected) {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    Screen::setPixelSize({960, 640});
    std::string log;
    bool selectsFirst = false;
    RadioButtons* radio = nullptr;
    const ButtonStyle style{.look = ButtonStyle::VectorShape{.size = {60, 30}}};
    RadioButtons::Params params{
        .onSelectButton = [&](int index) { log += "on" + std::to_string(index) + " "; },
        .onDeselectButton =
            [&](int index) {
                log += "off" + std::to_string(index) + " ";
                if (std::exchange(selectsFirst, false)) radio->selectButton(1);
            }};
    for (int i = 0; i < 3; ++i)
        params.buttons.push_back({{.style = style, .onRelease = [&] { log += "own "; }},
                                  {.style = style, .onRelease = [&] { log += "tapped "; }}});
    auto& group = Stage::top().add<RadioButtons>(std::move(params));
    radio = &group;
    group.moveTo({100, 100});
    EXPECT_EQ(group.buttons()[2]->contentBounds().center().x, 300);
    EXPECT_TRUE(group.buttons()[0]->currentState());
    tap({200, 100});
    EXPECT_EQ(log, "off1 on2 tapped ");
    log.clear();
    tap({200, 100});
    EXPECT_EQ(log, "own ");
    log.clear();
    group.deselectButton(2);
    EXPECT_EQ(group.selectedButtonsCount(), 1);
    group.deselectButton(2, true);
    EXPECT_EQ(group.selectedButtonsCount(), 0);
    group.selectButton(2);
    group.selectButton(2);
    EXPECT_EQ(log, "off2 on2 off2 on2 ");
    EXPECT_THROW(group.selectButton(4), std::out_of_range);
    EXPECT_TRUE(group.buttons()[1]->currentState()) << "an invalid index changes nothing";
    log.clear();
    selectsFirst = true;
    group.selectButton(3);
    EXPECT_EQ(log, "off2 off3 on1 ") << "onDeselect has selected the first button";
    EXPECT_EQ(group.selectedButtonsCount(), 1);
    group.remove();
}

struct Calendar : Group {
    explicit Calendar(std::string& output) : log(output) {}
    void clean() { log += "clean "; }
    std::string& log;
};

struct Unfinished : Group {
    Unfinished() { throw std::runtime_error("there is nothing to show"); }
};

// A popup that closes on the back key.
struct Notice : Group {
    Subscription backKey = ZBBackKeyListeners::insertBackKeyListener([] { ZBPopUp::closePopUp(); });
};

TEST(ZBPopUp, BlocksTheBackKeyOfTheScreenBelow) {
    Screen::setPixelSize({960, 640});
    ZBBackKeyListeners::start();
    std::string log;
    const Subscription screen = ZBBackKeyListeners::insertBackKeyListener([&] { log += "screen "; });
    const auto pressBack = [] {
        Application::handle({"back", false});
        Frame::advance();
    };
    ZBPopUp::openPopUp<Calendar>(log);
    pressBack();
    ZBPopUp::openPopUp<Notice>();
    pressBack();
    EXPECT_EQ(log, "clean ");
    pressBack();
    EXPECT_EQ(log, "clean screen ");
    ZBBackKeyListeners::stop();
}

TEST(ZBPopUp, ReplacesAPopupThatACancelledTouchOpens) {
    Screen::setPixelSize({960, 640});
    ZBBackKeyListeners::start();
    std::string log;
    auto& held = Stage::scenes().add<TouchArea>(Rect{0, 0, 480, 320});
    held.onTouch = [&](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan)
            Touches::setFocus(touch.id, held);
        else
            ZBPopUp::openPopUp<Calendar>(log);
        return true;
    };
    const size_t before = Stage::top().children().size();
    Touches::press(0, {10, 10});
    ZBPopUp::openPopUp<Calendar>(log);
    ZBPopUp::closePopUp();
    EXPECT_EQ(Stage::top().children().size(), before);
    held.remove();
    ZBBackKeyListeners::stop();
}

TEST(ZBPopUp, BlocksTouchesBelowItUntilItCloses) {
    Screen::setPixelSize({960, 640});
    ZBBackKeyListeners::start();
    std::string log;
    Group& beneath = Stage::scenes().add<Group>();
    beneath.add<TouchArea>(Rect{0, 0, 480, 320});
    Stage::scenes().onTouch = [&](const Touch&) { return (log += "beneath ", true); };
    const size_t before = Stage::top().children().size();
    ZBPopUp::openPopUp<Calendar>(log);
    ZBPopUp::openPopUp<Calendar>(log);
    EXPECT_EQ(Stage::top().children().size(), before + 1);
    tap({10, 10});
    ZBPopUp::closePopUp([&] { log += "then "; });
    ZBPopUp::closePopUp([&] { log += "again "; });
    EXPECT_EQ(log, "clean clean then again ");
    EXPECT_THROW(ZBPopUp::openPopUp<Unfinished>(), std::runtime_error);
    EXPECT_EQ(Stage::top().children().size(), before);

    log.clear();
    ZBPopUp::openPopUp<Calendar>(log).remove();  // removed like any node, without closePopUp
    Frame::advance();
    tap({10, 10});
    ZBPopUp::closePopUp();
    EXPECT_EQ(log, "clean beneath beneath ");
    Stage::scenes().onTouch = {};
    beneath.remove();
    ZBBackKeyListeners::stop();
}

}  // namespace
