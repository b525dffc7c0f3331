// Second version of the client for the social network. Use zblibrary/social/ZBFB.h instead. This version
// sends the next request before it calls the callback of the finished one. Its analytics also count posts
// that fail. It uses the older names of permissions.
//
// A game can have several clients, but only one of them may have running requests, because the native plug-in
// has only one listener.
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

    void getPermissions(FBOperationParams params);  // cached until the next login or logout
    void postToWall(FBOperationParams params);
    void postPhotoToWall(FBOperationParams params) { postToWall(std::move(params)); }
    void postPhotoToUserAlbum(FBOperationParams params);
    void showDialog(FBOperationParams params);
    void showMessageDialog(FBOperationParams params);
    void showRequestDialog(FBOperationParams params);

    void getPlatformInfo();
    void getUserInfo(FBOperationParams params);
    void getUserFriends(const FBOperationParams& params);
    void getUserFriendsWithApp(FBOperationParams& params);  // also sets the fields and filters of `params`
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
    // Returns the query with the access token added, such as "?a=1&access_token=xyz&" for "a=1&".
    std::string withToken(const std::string& query) const;
    void sendCounted(const char* action, FBRequest request, FBOperationParams params);

    std::map<std::string, FBResult> permissions_;  // by user id
    SocialPictures pictures_;
    LegacyRequestQueue queue_;
};

}  // namespace old::v2
