#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/PictureFile.h"
#include "platform/Texture.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/screens/PopupGeneric.h"
#include "zblibrary/screens/ZBScreen.h"

namespace {

std::string screenLog;
const Notification<> kCall{"call"};

class Room : public ZBScreen {
public:
    explicit Room(std::string id) { name = std::move(id); }

    void openPopup() {
        popups.pushContentAndStart<PopupGeneric>({.buttons = {"Ok"}}).whenClosed([this] { log("closed"); });
    }
    void goTo(const Scenes::Factory& next) { fadeOutTo(next); }
    bool isShown() const { return content.visible && popups.isEmpty(); }

private:
    void log(const char* what) const { screenLog += name + " " + what + ", "; }

    void onStart() override {
        log("enters");
        timers.start({.duration = 1000, .count = kEndlessCount, .onTick = [this] { log("ticks"); }});
        listen(kCall, [this] { log("hears"); });
    }
    void onStop() override { log("exits"); }
    void onBackKey() override { log("back"); }
};

struct Gallery : Room {
    static constexpr const char* kPictures[] = {"gallery.png"};
    Gallery() : Room("gallery") {}
};

Scenes::Factory newRoom(const char* id) {
    return [id] { return std::make_unique<Room>(id); };
}
std::unique_ptr<Scene> throwingScene() { throw std::runtime_error("the scene can't be created"); }

class ZBScreenTest : public testing::Test {
protected:
    ZBScreenTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        ZBBackKeyListeners::start();
        Scenes::change(newRoom("a"));
        Frame::advance();
        screenLog.clear();
    }
    ~ZBScreenTest() override {
        Scenes::setFallback({});
        Scenes::change([] { return std::make_unique<Scene>(); });
        Frame::advance();
        ZBBackKeyListeners::stop();
    }

    static Room& current() { return static_cast<Room&>(*Scenes::current()); }
    static void pressBack() { Application::handle({"back", false}); }
    static std::string takeLog() { return std::exchange(screenLog, {}); }
};

TEST_F(ZBScreenTest, RunsItsTimersAndListenersFromEntryToExit) {
    Frame::advanceFor(1050);
    ZBNotification::notify(kCall);
    pressBack();
    EXPECT_EQ(takeLog(), "a ticks, a hears, a back, ");

    Scenes::change(newRoom("b"));
    Frame::advance();
    ZBNotification::notify(kCall);
    pressBack();
    Frame::advanceFor(1050);
    EXPECT_EQ(takeLog(), "a exits, b enters, b hears, b back, b ticks, ");
}

TEST_F(ZBScreenTest, GivesTheBackKeyToItsPopupsFirst) {
    current().openPopup();
    pressBack();  // ignored: the popup is still opening
    Frame::advanceFor(600);
    pressBack();
    pressBack();  // ignored: the popup is closing
    EXPECT_EQ(takeLog(), "");
    Frame::advanceFor(300);
    pressBack();
    EXPECT_EQ(takeLog(), "a closed, a back, ");
}

TEST_F(ZBScreenTest, LosesTheBackKeyToAnOverlayImmediately) {
    Scenes::showOverlayFrom(newRoom("over"), {.effect = Scenes::Effect::kSlideUp, .time = 400});
    Frame::advanceFor(200);
    pressBack();
    Frame::advanceFor(300);
    pressBack();
    EXPECT_EQ(takeLog(), "over enters, over back, ");
    Scenes::hideOverlay();
    Frame::advance();
    pressBack();
    EXPECT_EQ(takeLog(), "over exits, a back, ");
}

TEST_F(ZBScreenTest, StaysOrOpensTheFallbackIfTheNextScreenThrows) {
    Scenes::change(throwingScene);
    Frame::advance();
    ASSERT_TRUE(Dialog::current());
    Dialog::answer(1);
    pressBack();
    EXPECT_EQ(takeLog(), "a back, ");
    current().goTo(throwingScene);
    Frame::advanceFor(500);
    EXPECT_TRUE(current().isShown()) << "visible again after the fade";
    Dialog::answer(1);

    Scenes::setFallback(newRoom("home"));
    current().goTo(throwingScene);
    Frame::advanceFor(500);
    ASSERT_TRUE(Dialog::current());
    Dialog::answer(1);
    pressBack();
    EXPECT_EQ(takeLog(), "a exits, home enters, home back, ");
}

TEST_F(ZBScreenTest, ChangesTheScreenEvenIfOnLeavingThrows) {
    struct Forgetful : ZBScreen {
        void onStart() override { fadeOutTo(newRoom("next")); }
        void onLeaving() override { throw std::runtime_error("a full disk"); }
    };
    Scenes::goTo<Forgetful>();
    Frame::advanceFor(500);
    EXPECT_EQ(takeLog(), "a exits, next enters, ");
}

TEST_F(ZBScreenTest, PreloadsTheImagesOfTheNextScreen) {
    const TemporaryFolder resources(Files::Folder::kResources);
    const auto file = resources.path() / "gallery.png";
    std::string whyNot;
    ASSERT_TRUE(PictureFile::write(file, {8, 8, std::vector<std::uint8_t>(8 * 8 * 4)}, whyNot));
    current().goTo([] { return std::make_unique<Gallery>(); });
    Texture::load("gallery.png")->size();  // waits until the image is loaded
    std::filesystem::remove(file);
    EXPECT_EQ(Texture::load("gallery.png")->size(), (Size{8, 8})) << "from the preloaded texture";
    Frame::advanceFor(500);
    EXPECT_EQ(takeLog(), "a exits, gallery enters, ");
}

TEST_F(ZBScreenTest, RetriesTheFallbackIfThereIsNoScreenToReturnTo) {
    Scenes::change([] { return std::make_unique<Scene>(); });
    Frame::advance();
    Scenes::current()->remove();
    takeLog();
    int attempts = 0;
    Scenes::setFallback([&attempts]() -> std::unique_ptr<Scene> {
        if (++attempts == 1) return throwingScene();
        return std::make_unique<Room>("home");
    });
    Scenes::change(throwingScene);
    Frame::advance();
    EXPECT_FALSE(Scenes::current());
    Dialog::answer(1);
    Frame::advanceFor(100);
    EXPECT_EQ(takeLog(), "home enters, ");
}

}  // namespace
