/*
 * Plays the rating prompt through from the first question to the opened store page or mail, with
 * settings stored in temporary folders. The tests feed in logged events, `kResume` or a replaced
 * clock, and read the result from the stage, the current dialog or the returned name of the
 * condition. `stop` followed by `start` stands for leaving the game and launching it again,
 * possibly as another build; the stored rating status survives in between. The fixture's own
 * `start(7)` already counts as one use, and the expected numbers depend on that.
 */
#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "support/OpenedUrl.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/device/FallbackNativeBridge.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/prompts/ZBContentFeedback.h"
#include "zblibrary/prompts/ZBInteractionManager.h"
#include "zblibrary/prompts/ZBMailDialogue.h"
#include "zblibrary/prompts/ZBRateDialogue.h"
#include "zblibrary/prompts/ZBRating.h"
#include "zblibrary/screens/ZBContentStack.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

constexpr int kNever = 1, kNotNow = 2, kYes = 3;

class ZBRatingTest : public testing::Test {
protected:
    // The built resources are linked into the temporary folder, so that `start` can write its own
    // build settings beside them and leave the built folder as it is.
    ZBRatingTest() {
        Journal::startRecording();
        ZBBackKeyListeners::start();
        std::filesystem::create_directory_symlink(std::string(kBuiltResources) + "/zblibrary",
                                                  resources.path() / "zblibrary");
        std::filesystem::create_directory_symlink(std::string(kBuiltResources) + "/assets",
                                                  resources.path() / "assets");
        start(7);
    }
    ~ZBRatingTest() override {
        stop();
        ZBBackKeyListeners::stop();
    }

    // Only `forKids` and `daysToPrompt` are taken from `more`; other fields set there have no
    // effect. `kStart` comes last, because the rating must be running to count it as a use.
    void start(int build, const ZBRatingConfig& more = {}) {
        const std::string settings = R"({"appName": "Game", "version": "1", "versionCode": )";
        Files::writeAtomically("ZBBuildSettings.json", Files::Folder::kResources,
                               settings + std::to_string(build) + "}");
        ZBSettings::start({});
        ZBInteractionManager::start({});
        ZBRating::start({.rateCancelButton = "No",
                         .mailTo = "us@game.example",
                         .forKids = more.forKids,
                         .storePage = "https://store.example/game",
                         .daysToPrompt = more.daysToPrompt,
                         .usesToPrompt = 2,
                         .customEvents = {{"show", {1}}, {"mood", {"good"}}}});
        Application::emit(Application::Event::kStart);
    }
    // Sends `kExit` while the services still run, then stops them in the reverse order of `start`.
    static void stop() {
        Application::emit(Application::Event::kExit);
        ZBRating::stop();
        ZBInteractionManager::stop();
        ZBSettings::stop();
        Frame::advance();
    }

    // The first content stack on the top layer decides, so this is of no use in a test that adds a
    // stack of its own there.
    static bool isAsked() {
        for (const auto& node : Stage::top().children())
            if (const auto* stack = dynamic_cast<const ZBContentStack*>(node.get())) return !stack->isEmpty();
        return false;
    }
    // `position` is relative to the centre of the box.
    static void tap(Point position) {
        position = position + Screen::geometry().visible.center();
        Touches::press(0, position);
        Touches::release(0, position);
        Frame::advanceFor(500);
    }
    // Star 3 is in the middle and the stars are 40 apart: star 1 is at x = -80, star 5 at x = 80.
    static void tapStar(int number) { tap({40.0 * (number - 3), -15}); }
    static void tapVote() { tap({65, 53}); }
    static void tapLater() { tap({-65, 53}); }

    // Taps a button of the dialog. Returns the URL that this opens.
    static std::string answer(int button) {
        // This text is neither empty nor the start of an expected URL, so a missing dialog fails
        // the loop over the cases even where no URL is expected.
        if (!Dialog::current()) return "no question";
        Journal::takeNotes();
        Dialog::answer(button);
        Frame::advance();
        return takeOpenedUrl();
    }

    // Members are built before the constructor's body and destroyed after the destructor's, so the
    // folders exist for the first `start` and for the last `stop`.
    TemporaryFolder documents{Files::Folder::kDocuments};
    TemporaryFolder resources{Files::Folder::kResources};
    FallbackNativeBridge host{"https://store.example/game"};
};

TEST_F(ZBRatingTest, AsksWhenAConditionIsMet) {
    // `other` is no configured event, so logging it just makes the rating check its conditions.
    // The fixture's launch was use 1 of 2; `kResume` below adds the second.
    ZBRating::logEvent("other");
    EXPECT_FALSE(isAsked());
    Application::emit(Application::Event::kResume);
    ZBRating::logEvent("other");
    EXPECT_TRUE(isAsked()) << "after two uses";
    Frame::advanceFor(600);
    tapVote();
    EXPECT_TRUE(isAsked()) << "no star yet";
    tapLater();
    EXPECT_FALSE(isAsked());
    Application::emit(Application::Event::kResume);
    ZBRating::logEvent("other");
    EXPECT_FALSE(isAsked()) << "after three";
    ZBRating::logEvent("show");
    EXPECT_TRUE(isAsked()) << "after an event";
}

TEST_F(ZBRatingTest, AsksAgainAfterNotNowButOtherwiseOnlyInTheNextBuild) {
    struct Case {
        int stars;
        int button;
        std::string opened;  // start of the opened URL; empty: none is opened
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
        // The last tap counts: for 5 stars, star 1 is tapped first, and still the store opens. For
        // 3 stars the same star is tapped twice, which must not clear it.
        tapStar(6 - each.stars);
        tapStar(each.stars);
        tapVote();
        const std::string opened = answer(each.button);
        EXPECT_EQ(opened.substr(0, each.opened.size()), each.opened) << each.stars;
        // The comparison above holds for any URL if the expected start is empty, so this line
        // catches a page that opens unexpectedly.
        EXPECT_EQ(opened.empty(), each.opened.empty()) << each.stars;

        stop();
        start(build);
        ZBRating::logEvent("other");
        EXPECT_EQ(isAsked(), each.asksAgain) << each.stars;
        stop();
        ZBSettings::start({});
        // After a definite answer, the new build alone must bring the question back, which the
        // next round asserts. After `kNotNow` nothing is decided, so the status is removed to give
        // the next case a fresh start.
        if (each.asksAgain) ZBSettings::remove("kZBRatingStatus");
        ZBSettings::stop();
        start(++build);
    }
}

TEST_F(ZBRatingTest, ReadsAnAnswerInBothStoredFormats) {
    // The first status has a boolean and a numeric build, the second has 1 for true and the build
    // as text. Both answers belong to build 7, so they silence `show` there but not in build 8.
    for (const char* status : {R"({"kRatingCanceled": true, "kRatingVersion": 7, "kEventUses": 7})",
                               R"({"kApplicationRated": 1, "kRatingVersion": "7", "mood": "bad"})"}) {
        stop();
        ZBSettings::start({});
        ZBSettings::write("kZBRatingStatus", *parseJson(status));
        ZBSettings::stop();
        start(7);
        EXPECT_EQ(ZBRating::logEvent("show"), std::nullopt) << status;
        stop();
        start(8);
        EXPECT_EQ(ZBRating::logEvent("show"), "show") << "a new build asks again";
    }
}

TEST_F(ZBRatingTest, KeepsCountingUsesAcrossBuildsWithoutAnAnswer) {
    // Build 8 finds an answer and counts afresh, so its launch is use 1 of 2. Build 9 finds none
    // and goes on to use 2, which meets the condition; another fresh count would give 1 again.
    ZBRating::cancelRate();
    stop();
    start(8);
    EXPECT_EQ(ZBRating::checkConditionsAndDisplay(), std::nullopt)
        << "uses are counted again from 0 after an answer";
    stop();
    start(9);
    EXPECT_EQ(ZBRating::checkConditionsAndDisplay(), "kEventUses");
}

TEST_F(ZBRatingTest, AsksForAnEventValueAndAfterSomeDays) {
    EXPECT_EQ(ZBRating::logEvent("mood", "bad"), std::nullopt);
    EXPECT_EQ(ZBRating::logEvent("mood", "good"), "mood");
    ZBRating::resetEvent("mood");
    EXPECT_EQ(ZBRating::checkConditionsAndDisplay(), std::nullopt);
    ZBRating::rate();
    EXPECT_TRUE(ZBRating::didRate());
    EXPECT_EQ(ZBRating::logEvent("mood", "good"), std::nullopt);
    ZBRating::reset();
    EXPECT_FALSE(ZBRating::didRate());

    double now = 1'000'000;
    Clock::replaceWallTime([&] { return now; });
    stop();
    start(7, {.daysToPrompt = 3});
    EXPECT_EQ(ZBRating::checkConditionsAndDisplay(), std::nullopt);
    // Three days of 86,400 s move the time from 1,000,000 to 1,259,200. This is exactly the limit,
    // so reaching it is enough.
    now += 3 * 86'400;
    EXPECT_EQ(ZBRating::checkConditionsAndDisplay(), "kEventDays");
    EXPECT_EQ(ZBRating::checkConditionsAndDisplay(), std::nullopt) << "the days are counted again";
    // The replaced clock refers to the local `now`, so it must be dropped before the test returns.
    Clock::replaceWallTime({});
}

TEST_F(ZBRatingTest, ThanksChildrenInsteadOfRequestingAMail) {
    stop();
    start(7, {.forKids = true});
    ZBRating::logEvent("show");
    Frame::advanceFor(600);
    tapStar(1);
    tapVote();
    ASSERT_TRUE(Dialog::current());
    EXPECT_EQ(Dialog::current()->message, "Thanks for your feedback on Game!");
    answer(1);
    EXPECT_EQ(ZBRating::logEvent("show"), std::nullopt);
    // Clearing the event shows that its count is not what holds the question back.
    ZBRating::resetEvent("show");
    EXPECT_EQ(ZBRating::logEvent("show"), std::nullopt) << "the player has answered";
}

TEST_F(ZBRatingTest, UsesPositionsOfTheStylesheet) {
    auto& stack = Stage::top().add<ZBContentStack>();
    stack.start();
    int voted = 0;
    stack.pushContentAndStart<ZBContentFeedback>(
        {.stars = {{"Bad", [&] { voted = 1; }}, {"Good", [&] { voted = 2; }}},
         .stylesheet = {.starsPosition = {100, 0}, .starsOffset = {0, 60}, .confirmPosition = {-90, 0}}});
    Frame::advanceFor(600);
    // Two stars 60 apart around y = 0 lie at y = -30 and y = 30, so this tap picks the second one,
    // `Good`. The next tap hits the confirm button at its own position.
    tap({100, 30});
    tap({-90, 0});
    EXPECT_EQ(voted, 2);
    // The top layer outlives the test, while the callbacks refer to the local `voted`, so the
    // stack has to go.
    stack.stop();
    stack.remove();
}

TEST_F(ZBRatingTest, ShowsAnAlertIfTheDeviceCantMailOrRate) {
    struct NoMail : MailPlugin {
        bool canMail() override { return false; }
        void compose(const Mail&) override {}
    };
    // The flag and the provided plugin are global and are put back at the end. The checks use
    // EXPECT, because a failing ASSERT would return before that.
    const bool wasDebugBuild = std::exchange(isDebugBuild, false);
    NativePlugin<MailPlugin>::provide("mail", std::make_shared<NoMail>());
    EXPECT_FALSE(ZBMailDialogue{}.show());
    EXPECT_EQ(Dialog::current()->title, "Mail Alert");
    answer(1);
    EXPECT_FALSE(ZBRateDialogue{}.show());
    EXPECT_EQ(Dialog::current()->title, "Rate Alert");
    answer(1);
    // Without a text for the alert, only the returned false reports the failure. The earlier
    // alerts were answered, so none of them can be mistaken for a new one.
    EXPECT_FALSE(ZBMailDialogue{.unavailable = {}}.show());
    EXPECT_FALSE(Dialog::current());
    NativePlugin<MailPlugin>::withdraw("mail");
    isDebugBuild = wasDebugBuild;
}

}  // namespace
