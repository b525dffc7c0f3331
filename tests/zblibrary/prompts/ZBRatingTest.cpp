#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/prompts/ZBInteractionManager.h"
#include "zblibrary/prompts/ZBRating.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {

constexpr int kNever = 1, kNotNow = 2, kYes = 3;

class ZBRatingTest : public testing::Test {
protected:
    ZBRatingTest() {
        Journal::keep();
        std::filesystem::create_directory_symlink(std::string(kBuiltResources) + "/zblibrary",
                                                  resources.path() / "zblibrary");
        std::filesystem::create_directory_symlink(std::string(kBuiltResources) + "/assets",
                                                  resources.path() / "assets");
        start(7);
    }
    ~ZBRatingTest() override { stop(); }

    void start(int build) {
        const std::string settings = R"({"appName": "Game", "version": "1", "versionCode": )";
        Files::replace("ZBBuildSettings.json", Files::Folder::kResources,
                       settings + std::to_string(build) + "}");
        ZBSettings::start({});
        ZBInteractionManager::start({});
        ZBRating::start({.rateCancelButton = "No",
                         .storePage = "https://store.example/game",
                         .mailTo = "us@game.example",
                         .usesToPrompt = 2,
                         .customEvents = {{"show", {1}}}});
        Application::post(Application::Event::kStart);
    }
    static void stop() {
        Application::post(Application::Event::kExit);
        ZBRating::stop();
        ZBInteractionManager::stop();
        ZBSettings::stop();
        Frame::advance();
    }

    static bool isAsked() {
        for (const auto& node : Stage::top().children())
            if (const auto* stack = dynamic_cast<const ZBContentStack*>(node.get())) return !stack->isEmpty();
        return false;
    }
    // Relative to the middle of the box.
    static void tap(Point place) {
        place = place + Screen::geometry().visible.center();
        Touches::press(0, place);
        Touches::release(0, place);
        Frame::advanceFor(500);
    }
    static void tapStar(int number) { tap({40.0 * (number - 3), -15}); }
    static void tapVote() { tap({65, 53}); }
    static void tapLater() { tap({-65, 53}); }

    // The address that an answer to the question has opened.
    static std::string answer(int button) {
        if (!Dialog::current()) return "no question";
        Journal::take();
        Dialog::answer(button);
        Frame::advance();
        for (const std::string& note : Journal::take())
            if (const auto at = note.find("address "); at != std::string::npos) return note.substr(at + 8);
        return "";
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    TemporaryFolder resources{Files::Folder::kResources};
};

TEST_F(ZBRatingTest, AsksWhenSomethingSpeaksForIt) {
    ZBRating::logEvent("other");
    EXPECT_FALSE(isAsked());
    Application::post(Application::Event::kResume);
    ZBRating::logEvent("other");
    EXPECT_TRUE(isAsked()) << "after two uses";
    Frame::advanceFor(600);
    tapVote();
    EXPECT_TRUE(isAsked()) << "no star yet";
    tapLater();
    EXPECT_FALSE(isAsked());
    Application::post(Application::Event::kResume);
    ZBRating::logEvent("other");
    EXPECT_FALSE(isAsked()) << "after three";
    ZBRating::logEvent("show");
    EXPECT_TRUE(isAsked()) << "after an event";
}

TEST_F(ZBRatingTest, LeavesAloneWhoeverHasAnsweredUntilTheNextBuild) {
    struct Case {
        int stars;
        int button;
        std::string opened;  // the start of its address
        bool asksAgain;
    };
    int build = 7;
    for (const Case& each :
         {Case{5, kNotNow, "", true}, Case{4, kNever, "", false},
          Case{5, kYes, "https://store.example/game", false}, Case{1, kNotNow, "", true},
          Case{2, kNever, "", false},
          Case{3, kYes, "mailto:us@game.example?subject=Game%20-%20Feedback%20Mail&", false}}) {
        ZBRating::logEvent("show");
        ASSERT_TRUE(isAsked()) << each.stars;
        Frame::advanceFor(600);
        tapStar(6 - each.stars);
        tapStar(each.stars);
        tapVote();
        const std::string opened = answer(each.button);
        EXPECT_EQ(opened.substr(0, each.opened.size()), each.opened) << each.stars;
        EXPECT_EQ(opened.empty(), each.opened.empty()) << each.stars;

        stop();
        start(build);
        ZBRating::logEvent("other");
        EXPECT_EQ(isAsked(), each.asksAgain) << each.stars;
        stop();
        ZBSettings::start({});
        if (each.asksAgain) ZBSettings::remove("kZBRatingStatus");
        ZBSettings::stop();
        start(++build);
    }
}

}  // namespace
