// Unlike today's client: the next request is on its way before the callback of the last one runs, what
// players do is counted when it is asked for, and permissions have their older names. The network's software
// has one listener: a game uses one client at a time, this one or another.
#pragma once

#include <map>
#include <string>

#include "old/LegacyRequestQueue.h"
#include "zblibrary/social/ZBFB.h"

namespace old::v2 {

class ZBFB {
public:
    ZBFB(SocialPlugin& plugin, std::string appId, double timeoutTime = 300'000);

    void login(FBCallback callback = {}, SocialPlugin::Permissions permissions = kPermissions);
    void logout(FBCallback callback = {});
    bool isLoggedIn() const { return queue_.isLoggedIn(); }
    static bool didLogin();

    void getPermissions(FBOperationParams params);  // known until `invalidateCache`
    void postToWall(FBOperationParams params);
    void postPhotoToWall(FBOperationParams params) { postToWall(std::move(params)); }
    void postPhotoToUserAlbum(FBOperationParams params);
    void showDialog(FBOperationParams params);
    void showMessageDialog(FBOperationParams params);
    void showRequestDialog(FBOperationParams params);

    void getPlatformInfo();
    void getUserInfo(FBOperationParams params);
    void getUserFriends(const FBOperationParams& params);
    void getUserFriendsWithApp(FBOperationParams& params);  // completes the caller's fields and filters
    void getReceivedRequests(FBOperationParams params);
    void deleteRequest(const std::string& id, FBCallback callback = {});

    void setScore(double score, FBOperationParams params);
    void getScore(FBOperationParams params);
    void deleteScore(FBOperationParams params);

    void getPicture(const FBPictureParams& params, SocialPictures::OnPicture callback);
    void getUserListPictures(const Json& userList, FBPictureParams params,
                             SocialPictures::OnPictures callback);

    static const SocialPlugin::Permissions kPermissions;

private:
    std::string withToken(const std::string& query) const;  // as an address ends: "?a=1&access_token=...&"
    void sendCounted(const char* action, FBRequest request, FBOperationParams params);

    std::map<std::string, FBAnswer> permissions_;  // by user
    SocialPictures pictures_;
    LegacyRequestQueue queue_;
};

}  // namespace old::v2
