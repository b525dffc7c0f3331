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

std::string screenStory;
const Notification<> kCall{"call"};

class Room : public ZBScreen {
public:
    explicit Room(std::string id) { name = std::move(id); }

    void openPopup() {
        popups.pushContentAndStart<PopupGeneric>({.buttons = {"Ok"}}).whenClosed([this] { say("closed"); });
    }
    void lead(const Scenes::Factory& next) { fadeOutTo(next); }
    bool isShown() const { return content.visible && popups.isEmpty(); }

private:
    void say(const char* what) const { screenStory += name + " " + what + ", "; }

    void onStart() override {
        say("enters");
        timers.start({.duration = 1000, .count = kEndlessCount, .onTick = [this] { say("ticks"); }});
        listen(kCall, [this] { say("hears"); });
    }
    void onStop() override { say("exits"); }
    void onBackKey() override { say("back"); }
};

struct Gallery : Room {
    static constexpr const char* kPictures[] = {"gallery.png"};
    Gallery() : Room("gallery") {}
};

Scenes::Factory room(const char* id) {
    return [id] { return std::make_unique<Room>(id); };
}
std::unique_ptr<Scene> ruin() { throw std::runtime_error("it has fallen in"); }

class ZBScreens : public testing::Test {
protected:
    ZBScreens() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        ZBBackKeyListeners::start();
        Scenes::change(room("a"));
        Frame::advance();
        screenStory.clear();
    }
    ~ZBScreens() override {
        Scenes::setFallback({});
        Scenes::change([] { return std::make_unique<Scene>(); });
        Frame::advance();
        ZBBackKeyListeners::stop();
    }

    static Room& current() { return static_cast<Room&>(*Scenes::current()); }
    static void pressBack() { Application::handle({"back", false}); }
    static std::string told() { return std::exchange(screenStory, {}); }
};

TEST_F(ZBScreens, LiveFromTheirEntryToTheirExit) {
    Frame::advanceFor(1050);
    ZBNotification::notify(kCall);
    pressBack();
    EXPECT_EQ(told(), "a ticks, a hears, a back, ");

    Scenes::change(room("b"));
    Frame::advance();
    ZBNotification::notify(kCall);
    pressBack();
    Frame::advanceFor(1050);
    EXPECT_EQ(told(), "a exits, b enters, b hears, b back, b ticks, ");
}

TEST_F(ZBScreens, GiveTheBackKeyToTheirPopupsAndHearWhenTheseHaveClosed) {
    current().openPopup();
    pressBack();  // it is still opening
    Frame::advanceFor(600);
    pressBack();
    pressBack();  // it is closing
    EXPECT_EQ(told(), "");
    Frame::advanceFor(300);
    pressBack();
    EXPECT_EQ(told(), "a closed, a back, ");
}

TEST_F(ZBScreens, LeaveTheBackKeyToAnOverlayFromTheFirstMomentOn) {
    Scenes::showOverlayFrom(room("over"), {.effect = Scenes::Effect::kSlideUp, .time = 400});
    Frame::advanceFor(200);
    pressBack();
    Frame::advanceFor(300);
    pressBack();
    EXPECT_EQ(told(), "over enters, over back, ");
    Scenes::hideOverlay();
    Frame::advance();
    pressBack();
    EXPECT_EQ(told(), "over exits, a back, ");
}

TEST_F(ZBScreens, StayWhenTheNextOneCantBeMadeOrGoHome) {
    Scenes::change(ruin);
    Frame::advance();
    ASSERT_TRUE(Dialog::current());
    Dialog::answer(1);
    pressBack();
    EXPECT_EQ(told(), "a back, ");
    current().lead(ruin);
    Frame::advanceFor(500);
    EXPECT_TRUE(current().isShown()) << "it has been dark for the change";
    Dialog::answer(1);

    Scenes::setFallback(room("home"));
    current().lead(ruin);
    Frame::advanceFor(500);
    ASSERT_TRUE(Dialog::current());
    Dialog::answer(1);
    pressBack();
    EXPECT_EQ(told(), "a exits, home enters, home back, ");
}

TEST_F(ZBScreens, LeadOnWhenTheirLastWordFails) {
    struct Forgetful : ZBScreen {
        void onStart() override { fadeOutTo(room("next")); }
        void onLeaving() override { throw std::runtime_error("a full disk"); }
    };
    Scenes::goTo<Forgetful>();
    Frame::advanceFor(500);
    EXPECT_EQ(told(), "a exits, next enters, ");
}

TEST_F(ZBScreens, FindTheirPicturesReadWhenTheyAreMade) {
    const TemporaryFolder resources(Files::Folder::kResources);
    const auto file = resources.path() / "gallery.png";
    std::string whyNot;
    ASSERT_TRUE(PictureFile::write(file, {8, 8, std::vector<std::uint8_t>(8 * 8 * 4)}, whyNot));
    current().lead([] { return std::make_unique<Gallery>(); });
    Texture::load("gallery.png")->size();  // waits until it is read
    std::filesystem::remove(file);
    EXPECT_EQ(Texture::load("gallery.png")->size(), (Size{8, 8})) << "read again";
    Frame::advanceFor(500);
    EXPECT_EQ(told(), "a exits, gallery enters, ");
}

TEST_F(ZBScreens, TryAgainWhenThereIsNothingToReturnTo) {
    Scenes::change([] { return std::make_unique<Scene>(); });
    Frame::advance();
    Scenes::current()->remove();
    told();
    int attempts = 0;
    Scenes::setFallback([&attempts]() -> std::unique_ptr<Scene> {
        if (++attempts == 1) return ruin();
        return std::make_unique<Room>("home");
    });
    Scenes::change(ruin);
    Frame::advance();
    EXPECT_FALSE(Scenes::current());
    Dialog::answer(1);
    Frame::advanceFor(100);
    EXPECT_EQ(told(), "home enters, ");
}

}  // namespace
