#include <gtest/gtest.h>

#include <cmath>

#include "platform/Frame.h"
#include "support/Folders.h"
#include "support/RenderingTest.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/progress/ZBAchievementsDisplay.h"
#include "zblibrary/progress/ZBAchievementsReporter.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/widgets/StyledText.h"

namespace {

const AchievementCondition kSumOfTen{.value = 10, .cumulative = true, .persists = true};

AchievementDefinition achievement(const std::string& title, AchievementConditions conditions, int level = 0) {
    return {.level = level,
            .conditions = std::move(conditions),
            .achievementID = title,
            .info = {.titleLabel = title}};
}

struct Achievements : RenderingTest {
    Achievements() { ZBSettings::start({}); }
    ~Achievements() override { ZBSettings::stop(); }

    std::string takeReceived() { return std::exchange(received, ""); }

    TemporaryFolder documents{Files::Folder::kDocuments};
    std::string received;
    Subscription listening =
        ZBNotification::listen(kAchievementsEvent, [this](const AchievementsEvent& event) {
            for (const auto* each : event.achievements) received += each->achievementID + " ";
            received += event.phase == AchievementsEvent::Phase::kLevelup ? "levelup " : "| ";
        });
};

}  // namespace

TEST_F(Achievements, CompleteWhenTheirConditionIsMet) {
    const struct {
        const char* what;
        AchievementCondition condition;
        std::vector<double> values;
        bool isComplete;
    } cases[] = {
        {"a sum", kSumOfTen, {4, 5, 1}, true},
        {"a sum below the goal", kSumOfTen, {4, 5}, false},
        {"a sum that ignores NaN", kSumOfTen, {4, std::nan(""), 6}, true},
        {"one value", {.value = 10}, {4, 5, 1}, false},
        {"one high value", {.value = 10}, {12}, true},
        {"equal", {.value = 3, .evalFunc = evalEqual}, {4, 3}, true},
        {"less", {.value = 3, .evalFunc = evalLower}, {4, 3}, false},
        {"not equal", {.value = 3, .evalFunc = evalNotEqual}, {3, 4}, true},
    };
    for (const auto& each : cases) {
        ZBAchievementsManager manager(
            {.achievements = {achievement("A", {{"dug", each.condition}})}, .achievementsBufferSize = 1});
        manager.reset();
        for (const double value : each.values) manager.postEvent("dug", value);
        manager.postEvent("danced", 100);
        EXPECT_EQ(takeReceived(), each.isComplete ? "A | " : "") << each.what;
    }
}

TEST_F(Achievements, CompleteSequentialConditionsInOrder) {
    AchievementDefinition order = achievement("Order", {});
    order.sequentialConditions = {
        {{"key", {.value = 1}}}, {{"door", {.value = 1}}}, {{"door", {.value = 1}}}};
    ZBAchievementsManager manager({.achievements = {order}, .achievementsBufferSize = 1});
    const AchievementDefinition& only = *manager.getCurrentAchievements().front();
    manager.postEvent("door", 1);
    EXPECT_EQ(manager.getAchievementCompletePercent(only), 0);
    manager.postEvent("key", 1);
    EXPECT_NEAR(manager.getAchievementCompletePercent(only), 100.0 / 3, 1e-9);
    EXPECT_EQ(takeReceived(), "");
    manager.postEvent("door", 1);  // completes both steps that need it
    EXPECT_EQ(takeReceived(), "Order | ");
    EXPECT_EQ(manager.getAchievementCompletePercent(only), 100);
}

TEST_F(Achievements, AreInactiveWithoutABufferSize) {
    const AchievementDefinition one = achievement("A", {}), other = achievement("B", {});
    for (const auto& [size, active] :
         {std::pair<std::optional<int>, size_t>{std::nullopt, 0}, {0, 1}, {1, 1}, {2, 2}}) {
        ZBAchievementsManager manager({.achievements = {one, other}, .achievementsBufferSize = size});
        EXPECT_EQ(manager.getCurrentAchievements().size(), active);
    }
}

TEST_F(Achievements, ContinueFromSavedProgress) {
    const ZBAchievementsManager::Params params{
        .achievements = {achievement("Mole", {{"dug", kSumOfTen}}),
                         achievement("Rush", {{"dug", {.value = 10, .cumulative = true}}}),
                         achievement("Third", {{"dug", {.value = 0}}}),
                         achievement("Higher", {{"dug", kSumOfTen}}, 1)},
        .achievementsBufferSize = 2};
    {
        ZBAchievementsManager manager(params);
        const AchievementDefinition& rush = *manager.getCurrentAchievements().at(1);
        EXPECT_EQ(manager.getPersistAchievementCompletePercent(rush), 0) << "its condition doesn't persist";
        manager.postEvent("dug", 9);
        Application::emit(Application::Event::kSuspend);
    }
    ZBAchievementsManager manager(params);
    const auto& mole = *manager.getCurrentAchievements().front();
    EXPECT_EQ(manager.getAchievementCompletePercent(mole), 90);
    manager.postEvent("dug", 9);
    EXPECT_EQ(takeReceived(), "Mole | ");  // the third achievement isn't active yet
    manager.postEvent("dug", 9);
    EXPECT_EQ(takeReceived(), "Rush | ");
    manager.updateLevel();
    EXPECT_EQ(takeReceived(), "");
    manager.updateCurrentAchievements();
    manager.postEvent("dug", 0);
    manager.updateLevel();
    EXPECT_EQ(takeReceived(), "Third | levelup ");
    EXPECT_EQ(ZBAchievementsManager(params).getCurrentLevel(), 1);
    manager.reset();
    EXPECT_EQ(manager.getAchievementCompletePercent(mole), 0);
}

TEST_F(Achievements, AreReportedToNetworksAndShownOneByOne) {
    writePicture("medal.png", {"y"}, 20);
    ZBAchievementsManager manager({.achievements = {achievement("A", {{"dug", {.value = 1}}}),
                                                    achievement("B", {{"dug", {.value = 1}}})},
                                   .achievementsBufferSize = 2});
    std::string unlocked;
    const ZBAchievementsReporter reporter({.unlockAchievement = [&](const std::string& id, bool showBanner) {
        unlocked += id + (showBanner ? "!" : "");
    }});
    auto& display = stage.add<ZBAchievementsDisplay>({.boxStyle = {.background = {.fill = Color{1, 0, 0}}},
                                                      .title = {.offset = {20, 0}},
                                                      .achievementsManager = &manager});
    manager.postEvent("dug", 1);
    EXPECT_EQ(unlocked, "AB");
    const auto shown = [&] {
        const Node& banner = *display.children().back();
        return static_cast<const StyledText&>(*static_cast<const Group&>(banner).children().back()).text() +
               "@" + std::to_string(std::lround(banner.y));
    };
    EXPECT_EQ(shown(), "A@-25");
    Frame::advance(1000);
    EXPECT_EQ(shown(), "A@25");
    draw();
    EXPECT_EQ(colorAt(150, 25), "900");
    EXPECT_EQ(colorAt(130, 25), "000");
    Frame::advance(500);
    Frame::advance(1000);
    EXPECT_EQ(shown(), "B@-25");
    EXPECT_EQ(display.children().size(), 1);
}

TEST_F(Achievements, AllowAListenerToDestroyTheManager) {
    auto manager = std::make_unique<ZBAchievementsManager>(ZBAchievementsManager::Params{
        .achievements = {achievement("A", {{"dug", {.value = 1}}})}, .achievementsBufferSize = 1});
    const Subscription destroying =
        ZBNotification::listen(kAchievementsEvent, [&](auto&) { manager.reset(); });
    auto& display = stage.add<ZBAchievementsDisplay>({.achievementsManager = manager.get()});
    manager->postEvent("dug", 1);
    EXPECT_FALSE(manager);
    EXPECT_EQ(display.children().size(), 1);
    display.setDisplayNotification(false);
}

TEST_F(Achievements, FitOnTheDefaultBanner) {
    std::filesystem::create_directories(resources.path() / "assets/Fonts");
    std::filesystem::create_symlink(std::string(kBuiltResources) + "/assets/Fonts/default.ttf",
                                    resources.path() / "assets/Fonts/default.ttf");
    writePicture("icon.png", {"y"}, 30);
    const ZBAchievementsDisplay::Params defaults;
    Screen::configure({320, 480});
    auto& display = stage.add<ZBAchievementsDisplay>(defaults);
    display.displayAchievement({.info = {.titleLabel = "Mole",
                                         .descriptionLabel = "Dig through a hundred blocks",
                                         .image = ImageParams{.image = "icon.png"}}});
    Frame::advance(1000);
    draw();
    const auto& banner = static_cast<const Group&>(*display.children().back());
    EXPECT_EQ(banner.position(), (Point{160, 25}));
    const auto& parts = banner.children();
    const Rect icon = parts[1]->contentBounds(), title = parts[2]->contentBounds(),
               description = parts[3]->contentBounds();
    EXPECT_LE(title.bottom(), description.y);
    EXPECT_GE(icon.x, 60);
    EXPECT_LE(icon.right(), description.x);
    Screen::configure({480, 320});
}
