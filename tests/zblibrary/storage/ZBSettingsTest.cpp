#include <gtest/gtest.h>

#include "platform/Application.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

const Json kDefaults{{"firstPlay", true}, {"kReviveTime", -1}, {"kTutorial", "kStep1"}};

class ZBSettingsTest : public testing::Test {
protected:
    ZBSettingsTest() { ZBSettings::start(kDefaults); }
    ~ZBSettingsTest() override { ZBSettings::stop(); }
    void restart() {
        ZBSettings::stop();
        ZBSettings::start(kDefaults);
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(ZBSettingsTest, ReturnsTheFallbackOrTheDefaultWithoutAStoredValue) {
    EXPECT_TRUE(ZBSettings::read<bool>("firstPlay"));
    EXPECT_FALSE(ZBSettings::read("firstPlay", false));
    EXPECT_EQ(ZBSettings::read<std::string>("kTutorial"), "kStep1");
    EXPECT_EQ(ZBSettings::read<int>("unknown"), 0);
    EXPECT_FALSE(Files::exists("ZBSettingsFile.json", Files::Folder::kDocuments));
    EXPECT_THROW(ZBSettings::start({"firstPlay", true}), std::logic_error);  // an array, not an object

    ZBSettings::write("firstPlay", false);
    ZBSettings::write("kReviveTime", "not a number");
    restart();
    EXPECT_FALSE(ZBSettings::read<bool>("firstPlay"));  // false counts as a saved value
    EXPECT_EQ(ZBSettings::read<int>("kReviveTime"), -1);
    ZBSettings::remove("firstPlay");
    restart();
    EXPECT_TRUE(ZBSettings::read<bool>("firstPlay"));
}

TEST_F(ZBSettingsTest, SavesPostponedChangesOnSuspend) {
    int counter = 7;
    const Subscription savingCounter =
        ZBSettings::onSaving([&] { ZBSettings::write("counter", counter, Saving::kLater); });
    ZBSettings::write("a", 1, Saving::kLater);
    restart();
    EXPECT_FALSE(ZBSettings::find("a"));

    const Subscription savingCounterAgain =
        ZBSettings::onSaving([&] { ZBSettings::write("counter", counter); });
    ZBSettings::write("a", 2, Saving::kLater);
    counter = 8;
    Application::emit(Application::Event::kSuspend);
    restart();
    EXPECT_EQ(ZBSettings::read<int>("a"), 2);
    EXPECT_EQ(ZBSettings::read<int>("counter"), 8);
}

TEST_F(ZBSettingsTest, SavesChangesMadeDirectlyInTheTable) {
    ZBSettings::write("a", 1);
    ZBSettings::get()["a"] = nullptr;
    ZBSettings::get()["kReviveTime"] = 5;
    EXPECT_FALSE(ZBSettings::find("a")) << "null means no value, as in write()";
    EXPECT_EQ(ZBSettings::read<int>("kReviveTime"), 5);
    ZBSettings::save();
    restart();
    EXPECT_FALSE(ZBSettings::find("a"));
    EXPECT_EQ(ZBSettings::read<int>("kReviveTime"), 5);
}

}  // namespace
