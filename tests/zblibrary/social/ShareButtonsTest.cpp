#include <fmt/format.h>
#include <gtest/gtest.h>

#include "platform/Device.h"
#include "platform/Journal.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "support/OpenedUrl.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/social/ZBGooglePlus.h"
#include "zblibrary/social/ZBTwitter.h"

namespace {

TEST(ZBTwitter, OpensTheBrowserWithoutAShareSheet) {
    Journal::startRecording();
    const std::string page = "https://chirps.example/intent/tweet";
    struct Case {
        Tweet tweet;
        std::string query;
    };
    for (const Case& each : {Case{{}, ""}, Case{{.message = "Come & dig"}, "?text=Come%20%26%20dig"},
                             Case{{.url = "https://a.example", .hashtags = {"one", "two"}},
                                  "?url=https%3A%2F%2Fa.example&hashtags=one%2Ctwo"}}) {
        std::optional<ZBTwitter::Result> result;
        ZBTwitter::tweet(each.tweet, page, [&](auto received) { result = received; });
        EXPECT_EQ(takeOpenedUrl(), page + each.query);
        ASSERT_TRUE(result);
        EXPECT_FALSE(result->traceable);
    }
}

TEST(ZBTwitter, ReportsWhetherTheShareSheetHasSent) {
    struct Sheet : ShareSheetPlugin {
        void share(const Tweet& tweet, Callback<void(bool)> onClose) override {
            onClose(tweet.message == "sent");
        }
    };
    deviceInfo.system = "iphone os";
    for (const bool hasSheet : {true, false}) {
        if (hasSheet) NativePlugin<ShareSheetPlugin>::provide("Twitter", std::make_shared<Sheet>());
        for (const char* message : {"sent", "closed"})
            ZBTwitter::tweet({.message = message}, "", [&](ZBTwitter::Result result) {
                EXPECT_TRUE(result.traceable);
                EXPECT_EQ(result.isError, !hasSheet || message != std::string("sent"));
            });
        NativePlugin<ShareSheetPlugin>::withdraw("Twitter");
    }
    deviceInfo = {};
}

struct PlusOne : PlusOnePlugin {
    void init(const std::string& package) override { log = package; }
    void createPlusOneButton(Point position, PlusOneSize, PlusOneAnnotation) override {
        log += fmt::format(" {},{}", position.x, position.y);
    }
    void removePlusOneButton() override {}
    std::string log;
};

TEST(ZBGooglePlus, ShowsTheNativeButtonOrAPlaceholderOrNothing) {
    const auto placeholderBox = [] {
        for (const auto& node : Stage::top().children())
            if (dynamic_cast<const Rectangle*>(node.get())) return node->box();
        return Rect{};
    };
    const bool wasDebugBuild = isDebugBuild;
    struct Case {
        ZBStore store;
        bool isDebug, hasPlugin, isNative, isRectangle;
    };
    for (const Case& each :
         {Case{ZBStore::kMicrosoft, false, true, false, false},
          Case{ZBStore::kGoogle, false, false, false, true}, Case{ZBStore::kGoogle, false, true, true, false},
          Case{ZBStore::kApple, true, true, true, true}}) {
        const auto plugin = std::make_shared<PlusOne>();
        if (each.hasPlugin) NativePlugin<PlusOnePlugin>::provide("ZBNGooglePlus", plugin);
        isDebugBuild = each.isDebug;
        ZBGooglePlus::start(each.store, "com.game");
        ZBGooglePlus::newPlusOneButton({.position = {100, 50}, .anchor = {0.5, 1}});
        EXPECT_EQ(plugin->log.starts_with("com.game "), each.isNative);
        EXPECT_EQ(placeholderBox().width > 0, each.isRectangle);
        EXPECT_EQ(ZBGooglePlus::isVisible(), each.isNative || each.isRectangle);
        ZBGooglePlus::stop();
        EXPECT_EQ(placeholderBox().width, 0);
        NativePlugin<PlusOnePlugin>::withdraw("ZBNGooglePlus");
    }
    isDebugBuild = wasDebugBuild;
}

}  // namespace
