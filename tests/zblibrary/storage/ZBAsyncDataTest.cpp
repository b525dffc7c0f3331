#include <gtest/gtest.h>

#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBAsyncData.h"

namespace {

const Notification<Json, std::string> kChanged{"Changed"};

TEST(ZBAsyncData, AnnouncesChangesAndRestoresSavedData) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    std::string announced;
    const Subscription listening = ZBNotification::listen(
        kChanged, [&](const Json& value, const std::string& key) { announced += key + toText(value) + " "; });

    ZBAsyncData<Json> data(
        {.notification = kChanged, .filename = "a.json", .dataNotifications = {{"friends", {}}}});
    data.restoreLocalData();
    EXPECT_EQ(std::exchange(announced, ""), "friendsnull ");
    data.writeLocalData("coins", 5);
    data.writeLocalData("coins", 5);
    data.writeLocalData("list", Json::array());
    data.writeLocalData("list", Json::array());
    EXPECT_EQ(std::exchange(announced, ""), "coins5 list[] list[] ");

    data.overwriteSavedData();
    data.removeLocalData(data.localData().begin()->first);
    EXPECT_EQ(std::exchange(announced, ""), "coinsnull ");
    data.restoreLocalData();
    EXPECT_EQ(announced, "coinsnull friendsnull listnull coins5 list[] ");
    EXPECT_EQ(ZBAsyncData<Json>::peekDataFile("a.json"), data.localData());

    const Subscription failing =
        ZBNotification::listen(kChanged, [](auto&, auto&) { throw std::runtime_error("a missing picture"); });
    data.writeLocalDataAndSave("coins", 6);
    EXPECT_EQ(ZBAsyncData<Json>::peekDataFile("a.json", "coins"), 6);
}

TEST(ZBAsyncData, KeepsSavedDataWhenAListenerWritesDefaults) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    ZBTableToFile::write({{"coins", 5}, {"gems", 7}}, "a.json");
    ZBAsyncData<Json> data(
        {.notification = kChanged, .filename = "a.json", .dataNotifications = {{"coins", {}}, {"wood", {}}}});
    const Subscription listening = ZBNotification::listen(kChanged, [&](const Json& value, auto& key) {
        if (value.is_null()) data.writeLocalDataAndSave(key, 0);
    });
    const auto saved = [] { return toText(ZBTableToFile::readMap("a.json")); };
    data.restoreLocalData();
    EXPECT_EQ(toText(Json(data.localData())), R"({"coins":5,"gems":7,"wood":0})");
    EXPECT_EQ(saved(), R"({"coins":5,"gems":7,"wood":0})");
    data.hibernateData();
    EXPECT_EQ(saved(), R"({"coins":5,"gems":7,"wood":0})");
}

TEST(ZBAsyncData, SavesChangesOfAllListeners) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    ZBAsyncData<Json> data({.notification = kChanged});
    const Subscription saving =
        ZBNotification::listenFor(kChanged, "a", [&](auto&&...) { data.writeLocalDataAndSave("b", 2); });
    const Subscription writing =
        ZBNotification::listenFor(kChanged, "a", [&](auto&&...) { data.writeLocalData("c", 3); });
    data.writeLocalDataAndSave("a", 1);
    EXPECT_EQ(toText(Json(ZBAsyncData<Json>::peekDataFile())), R"({"a":1,"b":2,"c":3})");
}

TEST(ZBAsyncData, AnnouncesANumberOnlyWhenItChanges) {
    const Notification<double, std::string> changed{"Changed"};
    int announcements = 0;
    const Subscription listening = ZBNotification::listen(changed, [&](auto&&...) { ++announcements; });
    ZBAsyncData<double> data({.notification = changed});
    for (const double value : {1.5, 1.5, 2.}) data.writeLocalData("speed", value);
    EXPECT_EQ(announcements, 2);
}

TEST(ZBAsyncData, AnnouncesKeysWithTheirConfiguredPhases) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    std::string announced;
    const auto recordChange = [&](auto& value, auto& key) { announced += key + toText(value) + " "; };
    const Subscription listening = ZBNotification::listenFor(kChanged, {"mine", "purse"}, recordChange);
    ZBAsyncData<Json> data(
        {.notification = kChanged,
         .dataNotifications = {{"coins", {"purse", "gold"}}, {"purse", {}}, {"luck", {"sky"}}},
         .notificationsPrefix = {"mine"},
         .shouldNotifyNils = false,
         .staticFields = true});
    for (const char* key : {"coins", "luck", "purse", "gems"}) data.writeLocalDataAndSave(key, 7);
    EXPECT_EQ(std::exchange(announced, ""), "coins7 purse7 ");
    data.writeLocalData("coins", nullptr);
    EXPECT_FALSE(data.localData().contains("coins"));
    data.hibernateData();
    EXPECT_TRUE(data.localData().empty());
    EXPECT_EQ(announced, "");
    EXPECT_EQ(ZBAsyncData<Json>::peekDataFile("zbasyncdata.json", "gems"), 7);
    EXPECT_FALSE(ZBAsyncData<Json>::peekDataFile("zbasyncdata.json", "wood"));
    data.clearLocalDataAndSave();
    EXPECT_TRUE(ZBAsyncData<Json>::peekDataFile().empty());
}

}  // namespace
