#include <gtest/gtest.h>

#include <memory>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Node.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/core/ZBDebug.h"
#include "zblibrary/core/ZBGeometryAndPhysics.h"
#include "zblibrary/core/ZBLazyTable.h"
#include "zblibrary/core/ZBLeakDetector.h"
#include "zblibrary/core/ZBLogger.h"

TEST(ZBLogger, LogsOneValuePerLineInDebugBuildsOnly) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    const bool wasDebugBuild = std::exchange(isDebugBuild, false);
    ZBLogger::info("nothing");
    EXPECT_FALSE(Files::exists("log.txt", Files::Folder::kDocuments));
    isDebugBuild = true;
    testing::internal::CaptureStdout();
    ZBLogger::info("a", 2);
    ZBLogger::log(kLoggerWarning, "b", Json{{"table", 1}});
    ZBLogger::log("Loud", "c");
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "\nINFO:1: a\nINFO:2: 2\n\nWARNING:1: b\nWARNING:2: {\n    \"table\": 1\n}\n\nINFO:1: Loud\n");
    EXPECT_EQ(Files::read("log.txt", Files::Folder::kDocuments), "a\n2\nb\nLoud\n");
    isDebugBuild = wasDebugBuild;
}

TEST(ZBDebug, ShowsOneOverlayWithTheFrameRate) {
    Screen::setPixelSize({960, 640});
    const size_t before = Stage::root().children().size();
    ZBDebug::showFPS("bottom", "right");
    ZBDebug::showFPS("left");
    ASSERT_EQ(Stage::root().children().size(), before + 1);
    Frame::advanceFor(300);
    auto& overlay = dynamic_cast<Group&>(*Stage::root().children().back());
    EXPECT_EQ(overlay.contentBounds().right(), Screen::geometry().visible.right());
    std::string texts;
    for (const auto& child : overlay.children()) texts += std::string(child->caption()) + "|";
    EXPECT_NE(texts.find("FPS: 30 (min: 30)"), std::string::npos) << texts;
    overlay.remove();
}

TEST(ZBGeometryAndPhysics, ScalesBodiesAndSetsTheirMass) {
    using namespace ZBGeometryAndPhysics;
    const PhysicsPart::Polygon triangle{{0, 0}, {10, 0}, {0, 10}};
    EXPECT_EQ(scaleShapeDimensions(triangle, -1, 1), (PhysicsPart::Polygon{{0, 10}, {-10, 0}, {0, 0}}));
    EXPECT_EQ(getShapeArea({{0, 0}, {2, 0}, {2, 2}, {0, 2}}), 4);
    EXPECT_EQ(getShapeArea({{0, 2}, {2, 2}, {2, 0}, {0, 0}}), 4);
    const PhysicsParts body{{.shape = PhysicsPart::Circle{1}}, {.shape = triangle, .density = 2}};
    EXPECT_NEAR(getBodyMass(setBodyMass(body, 10)), 10, 1e-9);
    EXPECT_EQ(std::get<PhysicsPart::Circle>(scaleBodyDimensions(body, 1, 1, -3)[0].shape).radius, 3);
}

TEST(ZBLazyTable, ComputesAValueOnceWhenItIsFirstRead) {
    ZBLazyTable<int, std::string> table;
    int computations = 0;
    table.set(1, [&] { return std::to_string(++computations); });
    table.set(3, "three");
    EXPECT_EQ(table.len(), 3);
    EXPECT_EQ(computations, 0);
    EXPECT_EQ(*table.get(1), "1");
    EXPECT_EQ(*table.get(1), "1");
    EXPECT_FALSE(table.get(2));
    table.remove(3);
    EXPECT_EQ(table.len(), 1);
    EXPECT_EQ(table.pairs(), (std::vector<std::pair<int, std::string>>{{1, "1"}}));

    auto destroyed = std::make_unique<ZBLazyTable<int, std::string>>();
    for (const int key : {1, 2})
        destroyed->set(key, [&] {
            destroyed.reset();
            return std::string();
        });
    EXPECT_TRUE(destroyed->pairs().empty());
}

TEST(ZBLeakDetector, PrintsTrackedObjectsThatStillExist) {
    Group stage;
    Node& kept = stage.add<Group>();
    Node& gone = stage.add<Group>();
    Node& forgotten = stage.add<Group>();
    std::vector<std::string> lines;
    ZBLeakDetector detector;
    detector.track(kept, "kept");
    detector.track(gone, "gone");
    detector.track(forgotten, "forgotten");
    detector.untrack(forgotten);
    const auto print = [&](const std::string& line) { lines.push_back(line); };
    detector.start({.print = print});
    detector.start({.print = print});
    gone.remove();
    Frame::advanceFor(600);
    ASSERT_EQ(lines.size(), 3U);
    EXPECT_TRUE(lines[0].starts_with("= ZBLeakDetector START = : "));
    EXPECT_EQ(lines[1], "kept");
    EXPECT_TRUE(lines[2].starts_with("= ZBLeakDetector  END  = : "));
    detector.stop();
    Node& last = stage.add<Group>();
    detector.track(last, "last");
    lines.clear();
    detector.start({.print = [&](const std::string& line) {
        lines.push_back(line);
        if (line == "kept") detector.untrack(kept);
    }});
    Frame::advanceFor(600);
    ASSERT_EQ(lines.size(), 4U);
    EXPECT_EQ(lines[2], "last");
    lines.resize(3);
    detector.stop();
    Frame::advanceFor(600);
    EXPECT_EQ(lines.size(), 3U);
}

TEST(ZBLeakDetector, MayBeDestroyedByThePrintCallback) {
    Group stage;
    auto detector = std::make_unique<ZBLeakDetector>();
    detector->track(stage, "stage");
    int lines = 0;
    detector->start({.print = [&](const std::string&) {
        ++lines;
        detector.reset();
    }});
    Frame::advanceFor(2000);
    EXPECT_EQ(lines, 3);
}
