/*
 * Draws pictures and compares single pixels with the expected colours. The rendering tests write
 * image files and sheet descriptors, add nodes to the fixture's `stage`, call `draw` and then
 * sample with `colorAt`, which gives one digit from 0 to 9 for red, green and blue. Files have to
 * be written before a picture first needs them, because a missing file isn't looked for again
 * until the scene changes. Other tests pass file contents directly to the decoder, or check memory
 * use and log messages.
 */
#include "platform/Frame.h"
#include "platform/Picture.h"
#include "platform/Scene.h"
#include "platform/Text.h"
#include "support/RenderingTest.h"

namespace {

// The frame "plain" isn't trimmed. "trimmed" is a square of 8 x 8 at the lower right corner of a picture of
// 20 x 10. It extends beyond the right edge by 2.
constexpr const char* kDescriptor = R"({"sheetContentWidth": 16, "sheetContentHeight": 8, "frames": [
    {"name": "plain", "x": 0, "y": 0, "width": 8, "height": 8},
    {"name": "trimmed", "x": 8, "y": 0, "width": 8, "height": 8,
     "sourceX": 14, "sourceY": 2, "sourceWidth": 20, "sourceHeight": 10}]})";

}  // namespace

TEST_F(RenderingTest, PicturesAreScaledToTheirSizeAroundTheirAnchor) {
    // A letter becomes a square of 8 x 8 pixels, so this file measures 16 x 16.
    writePicture("a.png", {"rg", "bw"}, 8);
    stage.add<Picture>({.image = "a.png", .size = {100, 50}}).moveTo({100, 100});
    auto& corner = stage.add<Picture>({.image = "a.png"});
    corner.anchor = {0, 0};
    corner.moveTo({300, 100});
    draw();
    // The picture is centred on its position: it covers 50 to 150 horizontally and 75 to 125
    // vertically. The samples lie close to both sides of these edges.
    EXPECT_EQ(colorAt(51, 76), "900");
    EXPECT_EQ(colorAt(148, 76), "090");
    EXPECT_EQ(colorAt(51, 123), "009");
    EXPECT_EQ(colorAt(49, 100) + colorAt(150, 100) + colorAt(100, 74) + colorAt(100, 125), "000000000000");
    EXPECT_EQ(colorAt(300, 100), "900");
    // Without a size, the picture keeps its 16 units. With the anchor at 0, 0 it extends to the
    // right and down from 300, 100, so 315 is the last pixel inside and 316 is outside.
    EXPECT_EQ(colorAt(315, 115), "999");
    EXPECT_EQ(colorAt(316, 116), "000");
}

TEST_F(RenderingTest, TrimmedFramesAreDrawnLikeTheUntrimmedPicture) {
    writePicture("s-sheet.png", {"rg"}, 8);
    writeText("s-sheet.json", kDescriptor);
    auto& trimmed = stage.add<Picture>({.image = "s-sheet.png", .frame = "trimmed"});
    trimmed.moveTo({100, 100});
    EXPECT_EQ(trimmed.width(), 20);
    EXPECT_EQ(trimmed.trimmedSize(), (Size{8, 8}));
    // The untrimmed box of 20 x 10 is centred on 100, 100 and starts at 90, 95. The green square
    // starts at 90 + 14 = 104 and 95 + 2 = 97.
    EXPECT_EQ(trimmed.contentBounds(), (Rect{90, 95, 20, 10}));
    draw();
    EXPECT_EQ(colorAt(103, 101) + colorAt(104, 96), "000000");
    EXPECT_EQ(colorAt(104, 97), "090");
    EXPECT_EQ(colorAt(111, 104), "090") << "pixels outside of the box are drawn, too";

    trimmed.rotation = 180;
    draw();
    // Half a turn around 100, 100 moves the square from 104..112 to 88..96 horizontally, and from
    // 97..105 to 95..103 vertically.
    EXPECT_EQ(colorAt(95, 102), "090") << "rotates around the centre of the untrimmed picture";
    EXPECT_EQ(colorAt(104, 97), "000");
}

TEST_F(RenderingTest, PicturesUseTheFileForTheScreenResolution) {
    writePicture("s-sheet.png", {"rr"}, 8);
    // Twice as many pixels for the same descriptor, whose sizes are in content units. The
    // different colours show which file was used.
    writePicture("s-sheet-ipad.png", {"bg"}, 16);
    writeText("s-sheet.json", kDescriptor);
    openWindow(960, 640);
    // Frame numbers start at 1, so this is "plain", the blue half of the sheet.
    auto& frame = stage.add<Picture>({.image = "s-sheet.png", .frameNumber = 1});
    frame.moveTo({100, 100});
    EXPECT_EQ(frame.width(), 8);
    draw();
    // With two pixels per unit, the 8 units around 100 cover the pixels from 192 to 208.
    EXPECT_EQ(colorAt(193, 193) + colorAt(206, 206), "009009");
}

TEST_F(RenderingTest, EnlargedWindowsShowSharperPictures) {
    writePicture("p.png", {"r"}, 8);
    writePicture("p-ipad.png", {"b"}, 16);
    stage.add<Picture>({.image = "p.png"}).moveTo({100, 100});
    draw();
    EXPECT_EQ(colorAt(100, 100), "900");
    // The picture has already been drawn from the smaller file, so the next `draw` has to switch
    // an existing node to the larger one.
    Window::resize(960, 640);
    draw();
    EXPECT_EQ(colorAt(193, 193) + colorAt(206, 206), "009009");
    openWindow(960, 640);  // so that the next test opens a new window
}

TEST_F(RenderingTest, MissingPicturesAreLoggedAndReplacedByAPlaceholder) {
    writeText("damaged.png", "\x89PNG nothing more");
    testing::internal::CaptureStderr();
    stage.add<Picture>({.image = "none.png", .size = {40, 40}}).moveTo({50, 50});
    stage.add<Picture>({.image = "damaged.png", .size = {40, 40}}).moveTo({150, 50});
    stage.add<Picture>({.image = "no-sheet.png", .frame = "x"}).moveTo({250, 50});
    draw();
    const std::string lines = testing::internal::GetCapturedStderr();
    // The last picture causes two messages: one for the missing descriptor and one for the frame.
    for (const char* name : {"none.png", "damaged.png", "no-sheet.json", "no frame \"x\""})
        EXPECT_NE(lines.find(name), std::string::npos) << name << " in " << lines;
    for (const int x : {50, 150, 250}) EXPECT_NE(colorAt(x, 50), "000");
}

TEST_F(RenderingTest, MissingPicturesAreLoadedAgainWithTheNextScene) {
    testing::internal::CaptureStderr();
    // These pictures aren't on the stage, but they stay alive during the change of scenes. The
    // files have to be read again even though pictures that failed to load them still exist.
    const Picture keepAlive[] = {Picture({.image = "a.png"}),
                                 Picture({.image = "s-sheet.png", .frame = "plain"})};
    stage.add<Picture>({.image = "a.png", .size = {40, 40}}).moveTo({50, 50});
    draw();
    testing::internal::GetCapturedStderr();
    writePicture("a.png", {"g"}, 8);
    writePicture("s-sheet.png", {"bb"}, 8);
    writeText("s-sheet.json", kDescriptor);
    draw();
    EXPECT_NE(colorAt(50, 50), "090") << "missing files aren't read again in every frame";

    Scenes::change([] { return std::make_unique<Scene>(); });
    Frame::advance();
    stage.add<Picture>({.image = "s-sheet.png", .frame = "plain"}).moveTo({150, 50});
    EXPECT_EQ(stage.add<Picture>({.image = "a.png"}).width(), 8);
    draw();
    // The picture at 50, 50 was created while its file was missing. It shows the new image without
    // being created again.
    EXPECT_EQ(colorAt(50, 50) + colorAt(150, 50), "090009");
}

TEST(PictureFile, RejectsSmallFilesThatClaimAHugeSize) {
    using namespace std::string_literals;
    // The suffix `s` keeps the zero bytes. A conversion from a plain literal would end at the
    // first of them.
    const std::string png =
        "\x89PNG\r\n\x1a\n\0\0\0\x0dIHDR\0\0\x7d\0\0\0\x7d\0\x08\x06\0\0\0\x83\x82\xd2\x0d"
        "\0\0\0\x08IDAT\x78\x9c\x03\0\0\0\0\x01\x48\x06\x89\xd2\0\0\0\0IEND\xae\x42\x60\x82"s;
    const std::string jpeg =
        "\xff\xd8\xff\xc0\0\x0b\x08\x7d\0\x7d\0\x01\x01\x11\0\xff\xda\0\x08\x01\x01\0\0\x3f\0"s;
    for (const std::string& file : {png, jpeg}) {
        std::string whyNot;
        EXPECT_FALSE(PictureFile::decode(file, whyNot));
        EXPECT_EQ(whyNot, "a side is longer than 8192 pixels");
    }
}

TEST(PictureFile, RejectsJpegFilesWithTooManyPasses) {
    using namespace std::string_literals;
    const std::string oneCode = "\x01"s + std::string(15, '\0');
    const std::string start = "\xff\xd8\xff\xdb\0\x43\0"s + std::string(64, '\x01') +
                              "\xff\xc2\0\x0b\x08\0\x08\0\x08\x01\x01\x11\0"s +  // 8 x 8, progressive
                              "\xff\xc4\0\x14\0"s + oneCode + "\0\xff\xc4\0\x14\x10"s + oneCode + "\xe0" +
                              "\xff\xda\0\x08\x01\x01\0\0\0\0\x7f"s;
    // Returns an empty string if the file is decoded, otherwise the reason. `start` already
    // contains the first pass, so the loop adds `passes - 1` more.
    const auto decode = [&](int passes) {
        std::string file = start, whyNot;
        for (int i = 1; i < passes; ++i) file += "\xff\xda\0\x08\x01\x01\0\x01\x3f\0\x7f\xff\0"s;
        return PictureFile::decode(file + "\xff\xd9", whyNot) ? "" : whyNot;
    };
    EXPECT_EQ(decode(20), "");
    EXPECT_EQ(decode(200), "it has too many passes");
}

TEST_F(RenderingTest, TexturesAreSharedAndFreedWithTheirLastUser) {
    writePicture("a.png", {"r"}, 64);
    const size_t before = Texture::memoryInUse();
    auto& one = stage.add<Picture>({.image = "a.png"});
    auto& other = stage.add<Picture>({.image = "a.png"});
    draw();
    // One texture of 64 x 64 pixels with 4 bytes each, 16384 bytes in total, serves both pictures.
    EXPECT_EQ(Texture::memoryInUse() - before, 64u * 64 * 4);
    one.remove();
    other.remove();
    // A frame without any duration is enough to free the texture after both nodes were removed.
    Frame::advance(0);
    EXPECT_EQ(Texture::memoryInUse(), before);
}

TEST_F(RenderingTest, NodesWithInvalidTransformsAreLogged) {
    writePicture("a.png", {"r"}, 8);
    auto& hud = stage.add<AnchoredGroup>();
    hud.add<Picture>({.image = "a.png"}).moveTo({100, 100});
    hud.add<Text>({.text = "7 of 0"}).scaleTo(7 / 0.0);
    stage.add<Picture>({.image = "a.png"}).moveTo({200, 100});
    testing::internal::CaptureStderr();
    draw();
    // The second frame must not repeat the message, and the picture that follows the group must
    // still be drawn.
    draw();
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "The text at \"7 of 0\" can't be drawn: its position, scale, rotation or alpha isn't a finite "
              "number\n");
    EXPECT_EQ(colorAt(200, 100), "900");
}
