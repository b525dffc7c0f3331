#include <gtest/gtest.h>

#include "support/TemporaryFolder.h"
#include "zblibrary/device/FallbackNativeBridge.h"
#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/storage/ZBSettings.h"

TEST(NativeBridge, CallsOnlyTheLatestHandlerButAllListeners) {
    EXPECT_TRUE(NativeBridge::ask("WP8-getAnonId").is_null());
    {
        int asked = 0;
        const auto host = NativeBridge::registerHandler("WP8-add", [&](const Json& fields) {
            ++asked;
            return Json(fields.value("a", 0) + 1);
        });
        EXPECT_EQ(NativeBridge::ask("WP8-add", {{"a", 2}}), 3);
        {
            const auto latest =
                NativeBridge::registerHandler("WP8-add", [&](const Json&) { return Json("no"); });
            EXPECT_EQ(NativeBridge::ask("WP8-add", {{"a", 2}}), "no");
        }
        EXPECT_EQ(NativeBridge::ask("WP8-add", {{"a", 2}}), 3);
        EXPECT_EQ(asked, 2) << "only the latest handler is called";
    }
    EXPECT_TRUE(NativeBridge::ask("WP8-add", {{"a", 2}}).is_null());

    int received = 0;
    const auto first =
        NativeBridge::on("closed", [](const Json&) { throw std::runtime_error("a failing listener"); });
    const auto second = NativeBridge::on("closed", [&](const Json& fields) { received = fields.at("n"); });
    NativeBridge::emit("closed", {{"n", 7}});
    EXPECT_EQ(received, 7);
}

TEST(NativeBridge, HasAFallbackOnDesktops) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    Json name;
    for (int start = 0; start < 2; ++start) {
        ZBSettings::start({});
        const FallbackNativeBridge host("https://store.example");
        if (start == 0) name = NativeBridge::ask("WP8-getAnonId");
        EXPECT_EQ(NativeBridge::ask("WP8-getAnonId"), name) << "the id must be saved";
        EXPECT_EQ(NativeBridge::ask("WP8-rateApp"), true);
        ZBSettings::stop();
    }
    EXPECT_EQ(name.get<std::string>().size(), 32);
    const FallbackNativeBridge withoutAPage("");
    EXPECT_EQ(NativeBridge::ask("WP8-rateApp"), false);
}

TEST(NativePlugins, ExistOnlyWhileTheyAreProvided) {
    EXPECT_FALSE(NativePlugin<int>::find("ZBNNothing"));
    NativePlugin<int>::provide("ZBNNumber", std::make_shared<int>(5));
    ASSERT_TRUE(NativePlugin<int>::find("ZBNNumber"));
    EXPECT_EQ(*NativePlugin<int>::find("ZBNNumber"), 5);
    NativePlugin<int>::withdraw("ZBNNumber");
    EXPECT_FALSE(NativePlugin<int>::exists("ZBNNumber"));
}
