/*
 * Advances frames by fixed times and checks which frame a sprite shows and which events it sends.
 * The images are never written: the descriptors alone provide names and numbers, and drawing isn't
 * needed. A sprite starts paused, and the time of a sequence is shared by its frames, so the
 * expected strings follow from the length of a step.
 */
#include "platform/Frame.h"
#include "platform/Sprite.h"
#include "support/RenderingTest.h"

TEST_F(RenderingTest, SpritePlaysItsSequences) {
    writeText("s-sheet.json", R"({"sheetContentWidth": 4, "sheetContentHeight": 1, "frames": [
        {"name": "a", "x": 0, "y": 0, "width": 1, "height": 1}, {"name": "b", "x": 1, "y": 0, "width": 1, "height": 1},
        {"name": "c", "x": 2, "y": 0, "width": 1, "height": 1}, {"name": "d", "x": 3, "y": 0, "width": 1, "height": 1}]})");
    auto& sprite = stage.add<Sprite>(
        {.image = "s-sheet.png", .sequences = {{"walk", {1, 2}, 200}, {"dig", {3, 4, 3}, 300, 2}}});
    std::string events;
    sprite.onEvent = [&](Sprite::Event event) {
        events += event == Sprite::Event::kLoop ? "loop " : "ended ";
    };
    // Notes the caption after each step of 50 ms. An event is sent during the step, so it stands
    // before the first caption of the next pass. `std::exchange` empties the record for the next
    // call.
    const auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            Frame::advance(50);
            events += std::string(sprite.caption()) + " ";
        }
        return std::exchange(events, {});
    };

    EXPECT_EQ(run(2), "a a ") << "paused until `play` is called";
    sprite.play();
    // Two frames share 200 ms, so "b" follows after two steps and the loop after four.
    EXPECT_EQ(run(5), "a b b loop a a ");
    sprite.pause();
    EXPECT_EQ(run(3), "a a a ");
    sprite.play();
    EXPECT_EQ(run(1), "b ") << "continues at the same frame";

    sprite.setSequence("dig");
    EXPECT_EQ(run(2), "c c ") << "a new sequence is paused, too";
    sprite.play();
    // Three frames share 300 ms and are played twice. The loop comes after 6 steps and the end
    // after 12; then the last frame stays.
    EXPECT_EQ(run(13), "c d d c c loop c c d d c c ended c c ");
    EXPECT_FALSE(sprite.isPlaying());
    sprite.play();
    EXPECT_EQ(run(2), "c d ") << "restarts at the first frame";
}

TEST_F(RenderingTest, SpriteIsRemovedOnTheChosenEvent) {
    const struct {
        int count;
        Sprite::Event last;
        // The function is called for each event until the chosen one removes the sprite: three
        // passes send two loops and one end. In the second case there is a single pass, and its
        // end removes the sprite although a loop was chosen.
        int calls;
    } cases[] = {{0, Sprite::Event::kLoop, 1}, {1, Sprite::Event::kLoop, 1}, {3, Sprite::Event::kEnded, 3}};
    for (const auto& each : cases) {
        auto& sprite =
            stage.add<Sprite>({.image = "none-sheet.png", .sequences = {{"a", {1}, 30, each.count}}});
        int calls = 0;
        sprite.removeOnEvent(each.last, [&] { ++calls; });
        sprite.play();
        for (int i = 0; i < 10; ++i) Frame::advance(30);
        EXPECT_TRUE(stage.children().empty());
        EXPECT_EQ(calls, each.calls);
    }
}

TEST_F(RenderingTest, SheetFindsFramesByNamesAndPatterns) {
    writeText("coins-sheet.json", R"({"sheetContentWidth": 4, "sheetContentHeight": 1, "frames": [
        {"name": "coin01", "x": 0, "y": 0, "width": 1, "height": 1}, {"name": "coin02", "x": 1, "y": 0, "width": 1, "height": 1},
        {"name": "coin04", "x": 2, "y": 0, "width": 1, "height": 1}, {"name": "gem", "x": 3, "y": 0, "width": 1, "height": 1}]})");
    const auto sheet = Sheet::load("coins-sheet.png");
    using Numbers = std::vector<int>;
    // The numbers start at 1 and follow the order of the request. Unknown names are skipped.
    EXPECT_EQ(sheet->numbersOf({"gem", "missing", "coin01"}), (Numbers{4, 1}));
    EXPECT_EQ(sheet->numbersOf("coin%02d", 0, 5), (Numbers{1, 2, 3}));
    // Counts down from 4 by 2: "coin04" is frame 3 and "coin02" is frame 2. The next number, 0, is
    // beyond the limit of 1.
    EXPECT_EQ(sheet->numbersOf("coin%02d", 4, 1, -2), (Numbers{3, 2}));

    // A sprite without valid frames shows the placeholder, which is 32 units wide.
    auto& sprite = stage.add<Sprite>(
        {.image = "coins-sheet.png", .sequences = {{.frames = sheet->numbersOf({"missing"})}}});
    EXPECT_EQ(sprite.width(), 32);
}
