#include "platform/Frame.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "support/RenderingTest.h"
#include "zblibrary/style/Background.h"
#include "zblibrary/style/ZBBitmapText.h"
#include "zblibrary/widgets/BoxGroup.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/HolderGroup.h"
#include "zblibrary/widgets/LegacyImage.h"
#include "zblibrary/widgets/LevelBar.h"
#include "zblibrary/widgets/PageMarkerGroup.h"
#include "zblibrary/widgets/StateImage.h"

namespace {

class Styles : public RenderingTest {
protected:
    // A sheet with two frames: "tile", 30 by 10 units, and "corner", 10 by 10.
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("X-sheet.png", {"rrrggggg"}, 10);
        writeText("X-sheet.json", R"({"sheetContentWidth": 80, "sheetContentHeight": 10, "frames": [
            {"name": "corner", "x": 30, "y": 0, "width": 10, "height": 10},
            {"name": "tile", "x": 0, "y": 0, "width": 30, "height": 10}]})");
    }

    static std::string errorOf(const std::function<void()>& action) {
        try {
            action();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "none";
    }

    ImageParams tile{.image = "X-sheet.png", .frame = "tile"};
    ImageParams corner{.image = "X-sheet.png", .frame = "corner"};
};

}  // namespace

TEST_F(Styles, AddTilesUntilTheSizeIsCovered) {
    const struct {
        Tiling tiling;
        size_t tiles;
        Size size;
        double rotation = 0;
    } cases[] = {
        {{.width = 100}, 4, {100, 10}},
        {{.width = 100, .constrainScale = true}, 4, {120, 10}},
        {{.horizontalTiles = 3}, 3, {90, 10}},
        {{.width = 60, .tileOffsetX = -10}, 3, {60, 10}},
        {{.height = 35}, 4, {30, 35}},
        {{.width = 60, .height = 30}, 6, {60, 30}},
        {{.width = 60}, 6, {60, 30}, 90},
        {{.height = 60}, 2, {10, 60}, -90},
        {{}, 0, {0, 0}},
    };
    for (const auto& each : cases) {
        tile.rotation = each.rotation;
        const TiledImage image({tile, each.tiling});
        EXPECT_EQ(image.images().size(), each.tiles);
        EXPECT_NEAR(image.width(), each.size.width, 1e-9);
        EXPECT_NEAR(image.height(), each.size.height, 1e-9);
    }
    const TiledImage mirrored({tile, {.horizontalTiles = 4, .mirrorHorizontally = true}});
    EXPECT_EQ(mirrored.images()[1]->xScale, -1);
    EXPECT_EQ(mirrored.images()[2]->xScale, 1);
}

TEST_F(Styles, TileNodesFromACallback) {
    auto& tiles = stage.add<TiledImage>(
        {.tiling = {.width = 90}, .position = {45, 10}, .newImage = [] {
             return std::make_unique<Rectangle>(Rectangle::Params{.size = {30, 20}, .fill = Color{}});
         }});
    EXPECT_EQ(tiles.images().size(), 3U);
    EXPECT_EQ(tiles.contentBounds(), (Rect{0, 0, 90, 20}));
    tiles.setFillColor({0, 1, 0});
    draw();
    EXPECT_EQ(colorAt(2, 2) + colorAt(88, 18), "090090");
}

TEST_F(Styles, PlaceBordersWithinTheirInsets) {
    using Fit = BorderPieceStyle::Fit;
    const BorderStyle border{
        .topBorder = {{.image = tile, .fit = Fit::kTiled, .insets = {.left = 10, .right = 40}}},
        .leftBorder = {{.image = tile, .fit = Fit::kScaled, .insets = {.top = 30, .bottom = 30}}},
        .bottomRightCorner = {{.image = corner}}};
    BoxGroup& box = stage.add<BoxGroup>(
        {.style = {.background = {Color{0, 0, 1}}, .insets = {.left = 10, .bottom = 20}, .border = border},
         .position = {200, 100},
         .size = {200, 100}});
    const auto rectOf = [](const Node& node) { return node.toParent().boundsOf(node.box()); };
    const auto& pieces = box.border()->children();
    ASSERT_EQ(pieces.size(), 3U);
    EXPECT_EQ(rectOf(box.background()), (Rect{-90, -50, 190, 80}));
    EXPECT_EQ(rectOf(*pieces[0]), (Rect{-90, -50, 150, 10}));
    EXPECT_EQ(rectOf(*pieces[1]), (Rect{-100, -20, 30, 40}));
    EXPECT_EQ(rectOf(*pieces[2]), (Rect{90, 40, 10, 10}));
    draw();
    EXPECT_EQ(colorAt(202, 100), "009");
    EXPECT_EQ(colorAt(112, 52), "900");
    EXPECT_EQ(colorAt(295, 145), "090");
    EXPECT_EQ(colorAt(105, 60), "000");
}

TEST_F(Styles, SizeBackgroundsForABoxOrTheScreen) {
    const Rect& screen = Screen::geometry().visible;
    const BoxGroup framed({.style = {.background = {tile}, .insets = {10, 10, 10, 10}}, .size = {220, 150}});
    EXPECT_EQ(framed.background().contentBounds(), (Rect{-100, -65, 200, 130}));
    const BoxGroup fullScreen({.style = {.background = {Color{}}}});
    EXPECT_EQ(fullScreen.contentBounds(), screen);
    const BoxGroup full({.style = {.background = {Color{}}, .insets = {30, 30, 30, 30}}, .size = {60, 60}});
    EXPECT_EQ(full.background().contentBounds(), Rect{}) << "the insets leave no space";
    EXPECT_EQ(panelArea({}, {300, 0}), (Rect{screen.center().x - 150, screen.y, 300, screen.height}));
    EXPECT_EQ(newBackground({TiledImage::Params{tile, {.width = 100, .height = 50}}})->contentBounds(),
              (Rect{screen.center().x - 50, screen.center().y - 25, 100, 50}));
    EXPECT_EQ(newBackground({TiledImage::Params{tile, {.horizontalTiles = 3}}})->width(), 90);
    EXPECT_EQ(newBackground({TiledImage::Params{tile}})->contentBounds(), screen);
}

TEST_F(Styles, IgnoreASizeWithoutHeight) {
    writePicture("lake.png", {"rr"}, 10);
    ImageParams lake{.image = "lake.png"};
    lake.size.width = tile.size.width = 100;
    EXPECT_EQ(getImageSize(tile), (Size{30, 10}));
    EXPECT_EQ(getImageSize(lake), (Size{20, 10}));
    EXPECT_EQ(Image(lake).height(), 10);
}

TEST_F(Styles, ReportTheNameOfAMissingImage) {
    const ImageParams missing{.image = "X-sheet.png", .frame = "hat"};
    EXPECT_EQ(errorOf([&] { Image{missing}; }), "ERROR : ZBStyle : newImage - cant find image hat");
    for (const ImageParams& missingFile :
         {ImageParams{.image = "lost.png"}, {.image = "lost.png", .frame = "hat"}})
        EXPECT_EQ(errorOf([&] { Image{missingFile}; }), "none") << "a missing file must not throw";
    EXPECT_EQ(errorOf([&] {
                  ButtonWidget({.style = {ButtonStyle::Frames{"X-sheet.png", "tile", "hat"}}});
              }),
              "ERROR : ZBStyle : Cant find button image frame\nhat");
    EXPECT_EQ(errorOf([&] {
                  ButtonWidget({.style = {ButtonStyle::NineSlice{"X-sheet.png", {"tile"}, {}, {90, 90}}}});
              }),
              "ERROR : ZBStyle : Cant find button image frame\n");
    EXPECT_EQ(errorOf([&] { LevelBar({.style = {.background = tile, .fill = missing}}); }),
              "ERROR : ZBStyle : newLevelBar - Cant find level bar fill\n"
              "ERROR : ZBStyle : newImage - cant find image hat");
    EXPECT_EQ(errorOf([&] { BorderGroup({.style = {.topBorder = {{.image = missing}}}}); }),
              "ERROR : ZBStyle : newBorder - cant find border image\n"
              "ERROR : ZBStyle : newImage - cant find image hat");
    EXPECT_EQ(errorOf([&] {
                  TiledImage({tile, {.horizontalTiles = 1, .tileOffsetX = -30}});
              }),
              "ERROR: Style : addNewHorizontalLine - tileOffsetX + tile width is negative");
    EXPECT_EQ(errorOf([&] { TiledImage({.tiling = {.width = 1}, .newImage = [] { return nullptr; }}); }),
              "ERROR : Style : addNewHorizontalLine - invalid tile image\nGroup: there is no node to insert");
}

TEST_F(Styles, DrawTextsWithBitmapFonts) {
    // A font with one letter. Its image is half an em wide and starts a quarter of an em right of the pen.
    std::filesystem::create_directories(resources.path() / "assets/Fonts");
    std::filesystem::create_symlink(std::string(kBuiltResources) + "/assets/Fonts/default.ttf",
                                    resources.path() / "assets/Fonts/default.ttf");
    writePicture("assets/Fonts/blocks.png", {"wwww", "wwww"}, 4);
    writeText("assets/Fonts/blocks.fnt",
              "info face=\"blocks\" size=16\ncommon lineHeight=20 base=12 scaleW=16 scaleH=8 pages=1\n"
              "page id=0 file=\"blocks.png\"\nchars count=1\n"
              "char id=65 x=0 y=0 width=8 height=8 xoffset=4 yoffset=4 xadvance=16 page=0\n"
              "kernings count=1\nkerning first=65 second=65 amount=-4\n");
    const std::string common = "common lineHeight=20 base=12 scaleW=16 scaleH=8 pages=1\n";
    writeText("broken.fnt", "char id=65 page=7\n");
    writeText("empty.fnt", "info size=16\n" + common + "chars count=0\n");
    writeText("sizeless.fnt", common + "char id=65 x=0 y=0 width=0 height=0 xadvance=16 page=0\n");
    // A bitmap font with this name must not replace the default font.
    std::filesystem::copy(resources.path() / "assets/Fonts/blocks.fnt",
                          resources.path() / "assets/Fonts/default.fnt");
    ZBBitmapText::start();
    Text& text = stage.add<Text>({.text = "AA", .font = "blocks", .size = 32});
    text.anchor = {};
    EXPECT_EQ(text.box(), (Rect{0, 0, 2 * 32 - 8, 40}));
    draw();
    std::string row;
    for (int x = 4; x < 64; x += 8) row += colorAt(x, 16) == "999" ? '#' : '.';
    EXPECT_EQ(row, ".##.##..");
    EXPECT_EQ(colorAt(12, 4), "000");

    // In this text, a pixel of the font is 2 units. The spacing also applies to letters of the system font.
    const auto width = [this](const char* letters) {
        return stage.add<Text>({.text = letters, .font = "blocks", .size = 32}).width();
    };
    const double mixed = width("AbA");
    ZBBitmapText::start({{"blocks", {.charSpacing = 3, .spaceWidth = 5}}});
    EXPECT_EQ(width("A"), 32);
    EXPECT_EQ(width("AA"), 2 * 32 - 8 + 6);
    EXPECT_EQ(width("A A"), 2 * 32 + 10 + 2 * 6);
    EXPECT_NEAR(width("AbA"), mixed + 2 * 6, 1e-9);
    const auto lines = [this](const char* letters, double maxWidth) {
        return stage.add<Text>({.text = letters, .font = "blocks", .size = 32, .width = maxWidth}).height() /
               32;
    };
    EXPECT_EQ(lines("AA AA", width("AA")), lines("A\nA", 0)) << "a word that fits exactly must not wrap";
    const double height = stage.add<Text>({.text = "A"}).height();
    for (const char* damaged : {"broken", "empty", "sizeless"})
        EXPECT_EQ(stage.add<Text>({.text = "A", .font = damaged}).height(), height) << damaged;

    // If its image is missing, the font uses the letters of the default font.
    std::filesystem::remove(resources.path() / "assets/Fonts/blocks.png");
    stage.clear();
    Frame::advance();  // destroys the texts, and with them the image in memory
    ZBBitmapText::start();
    stage.add<Text>({.text = "A", .font = "blocks", .size = 32}).moveTo({50, 50});
    draw();
    std::string colors;
    for (int y = 20; y < 80; ++y)
        for (int x = 20; x < 80; ++x) colors += colorAt(x, y) + " ";
    EXPECT_NE(colors.find("999"), std::string::npos);
    EXPECT_EQ(colors.find("908"), std::string::npos) << "shows the checkerboard for missing images";
    ZBBitmapText::stop();
}

TEST_F(Styles, ShrinkBitmapGlyphsSmoothly) {
    std::string stripes;
    for (int i = 0; i < 8; ++i) stripes += ".wwww...";
    writePicture("stripes.png", std::vector(64, stripes));
    writeText("stripes.fnt",
              "info size=64\ncommon lineHeight=64 base=64 scaleW=64 scaleH=64 pages=1\n"
              "page id=0 file=\"stripes.png\"\nchars count=1\n"
              "char id=65 x=0 y=0 width=64 height=64 xoffset=0 yoffset=0 xadvance=64 page=0\n");
    const auto textureWithoutMipmaps = Texture::load("stripes.png");
    ZBBitmapText::start();
    stage.add<Text>({.text = "A", .font = "stripes", .size = 4}).anchor = {};
    draw();
    std::string row;
    for (int x = 0; x < 4; ++x) row += colorAt(x, 2);
    EXPECT_EQ(row, "555555555555");
    ZBBitmapText::stop();
}

TEST_F(Styles, ShowHoldersPageMarkersAndStateImages) {
    HolderGroup& sign = stage.add<HolderGroup>(
        {.style = {.background = tile, .offset = {-10, 0}, .anchor = {0, 0.5}}, .label = "1"});
    const Rect plate = sign.background().contentBounds();
    sign.setValue("1000000000000");
    EXPECT_EQ(sign.background().contentBounds(), plate) << "a long text must not change the background";
    const Node& label = *sign.children()[1];
    EXPECT_NEAR(label.toParent().boundsOf(label.box()).x, -10, 1e-9);

    PageMarkerGroup& pages =
        stage.add<PageMarkerGroup>({.defaultImage = corner, .overImage = tile, .pageNumber = 3});
    const Rect first = pages.children().front()->contentBounds();
    for (const auto& [page, markerX] : {std::pair{1, 10}, {3, 10}, {-1, 10}, {2, 20}}) {
        pages.setIndex(page);
        EXPECT_EQ(pages.children().back()->x, markerX);
        EXPECT_EQ(pages.children().front()->contentBounds(), first) << "the row must not move";
    }

    auto& star = stage.add<StateImage<bool>>(
        {.image = tile.image, .states = {{true, "tile"}, {false, "corner"}}, .initialState = true});
    EXPECT_EQ(star.caption(), "tile");
    star.setImageState(false);
    EXPECT_EQ(star.caption(), "corner");
    EXPECT_FALSE(star.imageState());
}

TEST_F(Styles, KeepAButtonInPlaceWhileItIsPressed) {
    ButtonStyle::NineSlice slices{.image = tile.image, .size = {90, 60}};
    slices.defaultImages.fill("corner");
    const ButtonStyle styles[] = {{slices}, {ButtonStyle::Frames{tile.image, "corner", "tile"}}};
    for (const ButtonStyle& style : styles) {
        ButtonWidget button({.style = style});
        button.anchor = {};
        const Node& atRest = *button.children()[0];
        const Rect rect = atRest.contentBounds();
        EXPECT_EQ(rect.x, 0);
        EXPECT_EQ(rect.y, 0);
        button.onTouch({.id = 1});
        EXPECT_EQ(atRest.contentBounds(), rect);
    }
}

TEST_F(Styles, ShowPressedAndDownloadedImages) {
    const TemporaryFolder documents{Files::Folder::kDocuments};
    writePicture("over.png", {"b"}, 10);
    std::filesystem::rename(resources.path() / "over.png", documents.path() / "downloaded.png");
    writePicture("over.png", {"g"}, 10);
    const auto newButton = [this](const ButtonStyle& style, double x) {
        stage.add<ButtonWidget>({.style = style, .position = {x, 50}});
    };
    newButton({.look = ButtonStyle::VectorShape{.size = {100, 40}, .overFile = "over.png"}}, 60);
    newButton({.look = ButtonStyle::ImageFiles{.defaultFile = "downloaded.png",
                                               .size = {100, 40},
                                               .folder = Files::Folder::kDocuments}},
              180);
    ButtonWidget& framed = stage.add<ButtonWidget>(
        {.style = {.look = ButtonStyle::VectorShape{.size = {100, 40}, .strokeWidth = 10}},
         .position = {300, 50}});
    framed.setStrokeColor({1, 0, 0});
    newButton({.look =
                   ButtonStyle::VectorShape{
                       .size = {100, 40}, .overFile = "downloaded.png", .folder = Files::Folder::kDocuments}},
              420);
    Touch touch{.id = 1, .position = {60, 50}};
    stage.children()[0]->onTouch(touch);
    stage.children()[3]->onTouch({.id = 2, .position = {420, 50}});
    draw();
    EXPECT_EQ(colorAt(420, 50), "009");
    EXPECT_EQ(colorAt(15, 35) + colorAt(105, 65), "090090");  // the pressed image has the size of the button
    EXPECT_EQ(colorAt(135, 35) + colorAt(225, 65), "009009");
    EXPECT_EQ(colorAt(252, 50) + colorAt(300, 50), "900999");
    touch.phase = Touch::Phase::kCancelled;
    stage.children()[0]->onTouch(touch);
    stage.children()[3]->onTouch({.id = 2, .phase = Touch::Phase::kCancelled});
}

TEST_F(Styles, ChooseTheFullScreenImageForTheDevice) {
    std::filesystem::create_directories(resources.path() / "v1.2");
    writePicture("v1.2/bg.png", {"r"}, 10);
    writePicture("v1.2/bg_960x540.png", {"gg"}, 54);
    writePicture("v1.2/bg_1024x768.png", {"bb"}, 64);
    const struct {
        DeviceInfo device;
        const char* file;
        Size size;
    } cases[] = {{{.system = "android"}, "v1.2/bg_960x540.png", {64, 32}},
                 {{.system = "iphone os", .model = "iPad"}, "v1.2/bg_1024x768.png", {60, 30}},
                 {{.system = "iphone os", .model = "iPhone"}, "v1.2/bg.png", {50, 40}}};
    for (const auto& each : cases) {
        deviceInfo = each.device;
        const Image& image = newImageAllRect(stage, "v1.2/bg.png", {50, 40});
        EXPECT_EQ(image.caption(), each.file);
        EXPECT_NEAR(image.width(), each.size.width, 1e-9);
        EXPECT_NEAR(image.height(), each.size.height, 1e-9);
        EXPECT_EQ(image.position(), (Point{240, 160}));
    }
    deviceInfo = {};
}
