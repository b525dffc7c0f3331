#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/prompts/ZBInteractionManager.h"

namespace {

using namespace Interactions;

class ZBInteractionManagerTest : public testing::Test {
protected:
    ZBInteractionManagerTest() {
        Clock::replaceWallTime([this] { return now; });
    }
    ~ZBInteractionManagerTest() override { Clock::replaceWallTime({}); }

    static void setVersion(int code) {
        Files::replace("ZBBuildSettings.json", Files::Folder::kResources,
                       R"({"appName": "", "version": "", "versionCode": )" + std::to_string(code) + "}");
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    TemporaryFolder resources{Files::Folder::kResources};
    double now = 1'000'000;
};

TEST_F(ZBInteractionManagerTest, RemembersEventsOverTheEndOfTheProgram) {
    int shown = 0;
    const auto start = [&] {
        ZBInteractionManager::start(
            {{"thanks",
              {.criteria = {{"acceptedRating", {.update = flag, .condition = isFlag(true)}},
                            {"cancelFeedback", {.update = incremental, .condition = greater(2)}}},
               .action = [&] { ++shown; }}}});
    };
    start();
    ZBInteractionManager::notify("acceptedRating");
    ZBInteractionManager::notify("cancelFeedback");
    EXPECT_FALSE(ZBInteractionManager::perform("thanks"));
    EXPECT_FALSE(ZBInteractionManager::perform("unknown"));
    Application::post(Application::Event::kExit);
    ZBInteractionManager::stop();
    start();
    ZBInteractionManager::notify("cancelFeedback");
    EXPECT_TRUE(ZBInteractionManager::perform("thanks"));
    EXPECT_EQ(shown, 1);
    ZBInteractionManager::stop();
}

TEST_F(ZBInteractionManagerTest, KnowsTheUsualCriteria) {
    const Json nothing;
    struct Case {
        const char* what;
        bool holds;
    };
    const Json counted = incremental(incremental(nothing, {}), {});
    const Json seen = value(nothing, now - 2 * 86'400);
    setVersion(7);
    const Json accepted = flagVersion(nothing, true);
    const bool isUpInItsBuild = flagOnCurrentVersion(true)(accepted);
    setVersion(8);
    for (const Case& each :
         {Case{"a count", equals(2)(counted)}, Case{"never is 0 times", equals(0)(nothing)},
          Case{"every second time", multiple(2)(counted)}, Case{"not every third", !multiple(3)(counted)},
          Case{"no payload raises a flag", isFlag(true)(flag(nothing, {}))},
          Case{"false lowers it", isFlag(false)(flag(true, false))},
          Case{"two days ago", timeDiffInDays(2)(seen)}, Case{"not three", !timeDiffInDays(3)(seen)},
          Case{"never is long ago", timeDiffInDays(3)(nothing)},
          Case{"accepted in that build", isUpInItsBuild},
          Case{"not yet in this one", flagOnCurrentVersion(false)(accepted)}})
        EXPECT_TRUE(each.holds) << each.what;
}

}  // namespace
