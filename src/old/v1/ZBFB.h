// Unlike today's client: permissions are asked for once, all together; scores and achievements go out beside
// the line; errors are shown to the player; the console tells of each request. The network's software has one
// listener: a game uses one client at a time, this one or another.
#pragma once

#include <list>
#include <string>
#include <utility>

#include "old/LegacyRequestQueue.h"
#include "platform/Callback.h"
#include "platform/Web.h"

namespace old::v1 {

class ZBFB {
public:
    struct Config {
        std::string appId;     // settings of the game's
        std::string appToken;  // never on the console
        std::string baseUrl;   // of the network, with a slash at its end
    };
    using OnResponse = Callback<void(const Json& response)>;

    ZBFB(SocialPlugin& plugin, Config config);

    void login(OnResponse callback = {}, SocialPlugin::Permissions permissions = kPermissions);
    void logout(OnResponse callback = {});
    bool isLoggedIn() const { return queue_.isLoggedIn(); }
    static bool didLogin();

    // Without a callback the player is told.
    void postToWall(SocialPlugin::Parameters info, OnResponse callback = {},
                    const std::string& userId = "me");
    void postPhotoToWall(SocialPlugin::Parameters info, OnResponse callback = {},
                         const std::string& userId = "me") {
        postToWall(std::move(info), std::move(callback), userId);
    }
    void postPhotoToUserAlbum(const std::string& baseDir, const std::string& fileName,
                              OnResponse callback = {});
    void showDialog();
    void getPlatformInfo();
    void getUserInfo(OnResponse callback = {}, const std::string& userId = "me");
    void getUserFriends(OnResponse callback, const std::string& userId = "me");
    void getUserFriendsWithApp(OnResponse callback, const std::string& userId = "me");
    void likeObject(const std::string& objectId, OnResponse callback = {});

    void setScore(double score, Callback<void()> callback = {});
    void completeAchievement(const std::string& achievementURL,
                             Callback<void(bool didComplete)> callback = {});

    static const SocialPlugin::Permissions kPermissions;

private:
    void send(FBRequest request, OnResponse callback);
    void withUserId(Callback<void()> action);
    void post(const std::string& path, Callback<void(const Json& answer)> onEnd);

    Config config_;
    std::string userId_;
    std::list<WebRequest> posts_;
    LegacyRequestQueue queue_;
};

}  // namespace old::v1
