#include <random>

#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/TouchArea.h"
#include "support/Drawn.h"
#include "zblibrary/controls/DPad.h"
#include "zblibrary/controls/GestureRecognizer.h"
#include "zblibrary/controls/Swipe.h"
#include "zblibrary/controls/TextField.h"
#include "zblibrary/controls/TouchControl.h"
#include "zblibrary/scroll/ScrollView.h"
#include "zblibrary/widgets/ButtonWidget.h"

// Three fingers that do whatever they like, all over everything that can be touched. Once they are gone, each
// thing must answer as it did before.
class ManyFingers : public Drawn {
protected:
    void SetUp() override {
        Drawn::SetUp();
        writePicture("pad.png", {"w"}, 20);
        writeText("pad.json", R"({"sheetContentWidth": 20, "sheetContentHeight": 20, "frames": [
            {"name": "a", "x": 0, "y": 0, "width": 20, "height": 20}]})");
    }
    ~ManyFingers() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    static void drag(Point from, Point way) {
        Touches::press(0, from);
        Touches::move(0, from + way);
        Touches::release(0, from + way);
    }

    const Subscription severalFingers = Touches::requestMultitouch();
    std::string heard;
};

TEST_F(ManyFingers, LeaveEverythingAsItWas) {
    Group& scene = Stage::scenes();
    DPad& pad = scene.add<DPad>({.position = {60, 60},
                                 .sheet = "pad.png",
                                 .left = {"a", "a", {-20, 0}},
                                 .up = {"a", "a", {0, -20}},
                                 .right = {"a", "a", {20, 0}},
                                 .down = {"a", "a", {0, 20}}});
    auto& field = scene.add<TouchArea>(Rect{120, 0, 100, 100});
    GestureRecognizer gestures(
        {.parentGroup = field, .group = field, .callback = [&](Gesture gesture, const auto& fingers) {
             heard = gesture == Gesture::kSwipeUp && fingers.size() == 1 ? "up" : "?";
         }});
    gestures.start();
    auto& page = scene.add<TouchArea>(Rect{240, 0, 100, 100});
    const auto swipes =
        listenForSwipes(page, [&](Swipe swipe, auto&) { heard = swipe == Swipe::kUp ? "up" : "?"; });
    auto& floor = scene.add<TouchArea>(Rect{360, 0, 100, 100});
    TouchControl steering(floor);
    steering.activate();
    const auto steered = ZBNotification::listen(kTouchControl, [&](const Touch& touch) {
        if (touch.phase == Touch::Phase::kMoved) heard = "moved";
    });
    auto& view = scene.add<ScrollView>({.frame = {0, 120, 480, 200}, .scrollHeight = 400});
    view.content().add<ButtonWidget>({.style = {.look = ButtonStyle::Form{.size = {100, 100}}},
                                      .position = {100, 100},
                                      .onRelease = [&] { heard = "released"; }});
    auto& text =
        view.content().add<TextField>({.text = {.text = "Diru", .size = 40}, .position = {300, 100}});

    const struct {
        const char* what;
        std::function<bool()> answers;
    } things[] = {
        {"the pad", [&] { return !pad.pressedButton(); }},
        {"gestures",
         [&] {
             return drag({170, 80}, {0, -40}), heard == "up";
         }},
        {"swipes",
         [&] {
             return drag({290, 80}, {0, -40}), heard == "up";
         }},
        {"steering",
         [&] {
             return drag({410, 80}, {0, -40}), heard == "moved";
         }},
        {"the list",
         [&] {
             return drag({450, 130}, {0, 500}), view.content().y == 120;
         }},
        {"its button",
         [&] {
             return drag({100, 220}, {}), heard == "released";
         }},
        {"its text",
         [&] {
             return drag({300, 220}, {}), std::exchange(heard, ""), text.isEditing();
         }},
    };
    // On each of them, and between them.
    const Point places[] = {{40, 60},  {110, 60}, {170, 50}, {230, 50},  {290, 50}, {350, 50},
                            {410, 50}, {470, 50}, {20, 300}, {100, 220}, {300, 220}};
    std::mt19937 random(1);
    const auto any = [&](size_t count) { return random() % count; };
    for (int round = 0; round < 300; ++round) {
        for (int i = 0; i < 20; ++i) {
            const auto finger = static_cast<std::int64_t>(any(3));
            const Point place = places[any(std::size(places))];
            switch (any(5)) {
                case 0: Touches::press(finger, place); break;
                case 1: Touches::release(finger, place); break;
                case 2: Frame::advance(); break;
                default: Touches::move(finger, place);
            }
        }
        for (int finger = 0; finger < 3; ++finger) Touches::release(finger, Touches::positionOf(finger));
        text.closeInput();
        for (const auto& [what, answers] : things) {
            heard.clear();
            ASSERT_TRUE(answers()) << what << " in round " << round;
        }
        text.closeInput();
    }
}
