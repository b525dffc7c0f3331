#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/prompts/ZBInteractionGTMParser.h"

namespace {

using namespace Interactions;

class ZBInteractionManagerTest : public testing::Test {
protected:
    ZBInteractionManagerTest() {
        Clock::replaceWallTime([this] { return now; });
    }
    ~ZBInteractionManagerTest() override { Clock::replaceWallTime({}); }

    static void setVersion(int code) {
        Files::writeAtomically(
            "ZBBuildSettings.json", Files::Folder::kResources,
            R"({"appName": "", "version": "", "versionCode": )" + std::to_string(code) + "}");
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    TemporaryFolder resources{Files::Folder::kResources};
    double now = 1'000'000;
};

TEST_F(ZBInteractionManagerTest, RemembersEventsAcrossRestarts) {
    int shown = 0;
    const auto start = [&] {
        ZBInteractionManager::start(
            {{"thanks",
              {.criteria = {{"acceptedRating", {.update = flag, .condition = isFlag(true)}},
                            {"cancelFeedback", {.update = incremental, .condition = greater(2)}}},
               .action = [&](const Json&) { ++shown; }}}});
    };
    start();
    ZBInteractionManager::notify("acceptedRating");
    ZBInteractionManager::notify("cancelFeedback");
    EXPECT_FALSE(ZBInteractionManager::perform("thanks"));
    EXPECT_FALSE(ZBInteractionManager::perform("unknown"));
    Application::emit(Application::Event::kExit);
    ZBInteractionManager::stop();
    start();
    ZBInteractionManager::notify("cancelFeedback");
    EXPECT_TRUE(ZBInteractionManager::perform("thanks"));
    EXPECT_EQ(shown, 1);
    ZBInteractionManager::stop();
}

TEST_F(ZBInteractionManagerTest, EvaluatesTheStandardCriteria) {
    const Json nothing;
    const Json counted = incremental(incremental(nothing, {}), {});
    const Json seen = value(nothing, now - 2 * 86'400);
    setVersion(9);
    const Json earlier = flagVersion(nothing, true);
    setVersion(10);
    const Json accepted = flagVersion(earlier, true);
    const Json declined = flagVersion(earlier, false);
    const Json shownNow{{"version", 10}}, shownBefore{{"version", 9}};
    struct Case {
        const char* what;
        Condition condition;
        Json kept;
        bool holds = true;
        Json usage = Json::object();
    };
    for (const Case& each : {Case{"a count", equals(2), counted},
                             Case{"never is 0 times", equals(0), nothing},
                             Case{"what the event said", equals("yes"), value(nothing, "yes")},
                             Case{"it said nothing yet", equals(true), nothing, false},
                             Case{"every second time", multiple(2), counted},
                             Case{"not every third", multiple(3), counted, false},
                             Case{"every 0th time there is none", multiple(0), counted, false},
                             Case{"no payload raises a flag", isFlag(true), flag(nothing, {})},
                             Case{"so does any value", isFlag(true), seen},
                             Case{"false lowers it", isFlag(false), flag(true, false)},
                             Case{"two days ago", timeDiffInDays(2), seen},
                             Case{"not three", timeDiffInDays(3), seen, false},
                             Case{"never is long ago", timeDiffInDays(3), nothing},
                             Case{"accepted in this build", flagOnCurrentVersion(true), accepted},
                             Case{"not yet in this one", flagOnCurrentVersion(false), earlier},
                             Case{"only in an earlier one", isFlagVersion(false), earlier},
                             Case{"also in this one", isFlagVersion(false), accepted, false},
                             Case{"in this one", isFlagVersion(true), accepted},
                             Case{"the latest answer counts", isFlagVersion(false), declined, false},
                             Case{"never asked", isFlagVersion(false), nothing, false},
                             Case{"new since it was shown", versionUpdate(0), nothing, true, shownBefore},
                             Case{"shown in this build", versionUpdate(0), nothing, false, shownNow},
                             Case{"newer than the target", versionUpdate(9), nothing},
                             Case{"not newer", versionUpdate(10), nothing, false}})
        EXPECT_EQ(each.condition(each.kept, each.usage), each.holds) << each.what;
}

TEST_F(ZBInteractionManagerTest, RunsOnlyRegisteredActions) {
    std::vector<Json> shown;
    const auto entries = ZBInteractionGTMParser::newInteractionsConfig(
        *parseJson(R"({
            "friends": {"criteria": {"met": {"update": "incremental", "condition": "greater", "target": 1,
                                             "reset": "incremental"}},
                        "action": {"config": "show", "params": {"title": "Friends", "size": {"x": 1, "y": 2}}}},
            "elsewhere": true,
            "unsafe": {"action": {"config": "os.execute", "params": {"title": "rm"}}},
            "damaged": {"criteria": {"a": 7, "b": {"update": 7, "condition": [], "target": {}}}, "action": "x"}})"),
        {.action = {{"show", [&](const Json& params) { shown.push_back(params); }}}});
    ZBInteractionManager::start({});
    for (const auto& [id, entry] : entries) ZBInteractionManager::addInteraction(id, entry);
    EXPECT_FALSE(ZBInteractionManager::perform("friends"));
    ZBInteractionManager::notify("met");
    EXPECT_TRUE(ZBInteractionManager::perform("friends", {{"size", {{"x", 5}}}}));
    ZBInteractionManager::reset("friends");
    EXPECT_FALSE(ZBInteractionManager::perform("friends"));
    ZBInteractionManager::perform("unsafe");
    ZBInteractionManager::perform("damaged");
    EXPECT_EQ(shown, std::vector{*parseJson(R"({"title": "Friends", "size": {"x": 5, "y": 2}})")});
    ZBInteractionManager::stop();
}

}  // namespace
