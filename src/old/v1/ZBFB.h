// First version of the client for the social network. Use zblibrary/social/ZBFB.h instead. In this version,
// the login requests all permissions. Most requests are logged on the console, and their errors are shown in
// a dialog.
//
// A game can have several clients, but only one of them may have running requests, because the native plug-in
// has only one listener.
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
        std::string appId;     // the game's id on the social network
        std::string appToken;  // secret; never log it
        std::string baseUrl;   // URL of the social network; ends with a slash
    };
    using OnResponse = Callback<void(const Json& response)>;

    ZBFB(SocialPlugin& plugin, Config config);

    void login(OnResponse callback = {}, SocialPlugin::Permissions permissions = kPermissions);
    void logout(OnResponse callback = {});
    bool isLoggedIn() const { return queue_.isLoggedIn(); }
    static bool didLogin();

    // Without a callback, a dialog tells the player that the message was posted.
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
