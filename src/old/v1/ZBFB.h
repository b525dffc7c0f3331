// Unlike today's client: permissions are asked for once, all together; scores and achievements go out beside
// the line; errors are shown to the player.
#pragma once

#include <functional>
#include <list>
#include <string>

#include "old/SocialLine.h"
#include "platform/Web.h"

namespace old::v1 {

class ZBFB {
public:
    struct Config {
        std::string appId;     // settings of the game's
        std::string appToken;  // never on the console
        std::string address;   // of the network, with a slash at its end
    };
    using Callback = std::function<void(const Json& response)>;

    ZBFB(SocialPlugin& plugin, Config config);

    void login(Callback callback = {}, SocialPlugin::Permissions permissions = kPermissions);
    void logout(Callback callback = {});
    bool isLoggedIn() const { return line_.isLoggedIn(); }
    static bool didLogin();

    // Without a callback the player is told.
    void postToWall(SocialPlugin::Parameters info, Callback callback = {}, const std::string& userId = "me");
    void postPhotoToUserAlbum(const std::string& baseDir, const std::string& fileName,
                              Callback callback = {});
    void showDialog();
    void getPlatformInfo();
    void getUserInfo(Callback callback = {}, const std::string& userId = "me");
    void getUserFriends(Callback callback, const std::string& userId = "me");
    void getUserFriendsWithApp(Callback callback, const std::string& userId = "me");
    void likeObject(const std::string& objectId, Callback callback = {});

    void setScore(double score, std::function<void()> callback = {});
    void completeAchievement(const std::string& achievementURL,
                             std::function<void(bool didComplete)> callback = {});

    static const SocialPlugin::Permissions kPermissions;

private:
    void ask(FBRequest request, Callback callback);
    void withUser(std::function<void()> action);
    void post(const std::string& path, std::function<void(const Json& answer)> onEnd);

    Config config_;
    std::string userId_;
    std::list<WebRequest> posts_;
    SocialLine line_;
};

}  // namespace old::v1
