// Connects the game to a social network, for example to post messages or to load the player's friends. If
// necessary, the player is logged in first. The callback may run at once or later. The call has only
// succeeded if `answer.isDone()` is true.
//
//     ZBFB::postToWall({.requestParams = {{"name", "Rubblewick"}, {"link", "https://..."}},
//                       .callback = [](auto& answer) { if (answer.isDone()) reward(); }});
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/social/SocialPictures.h"

struct ZBFBConfig {
    std::string appId{};
    double timeoutTime = 300'000;  // ms to wait for a response
    std::string pageAppLink{};     // link to the developer's page in the network's app
    std::string pageUrl{};  // URL of the same page on the web; if empty, a dialog says that there is no page
    bool simulatePosting = false;  // for testing: `postToWall` and `postPhotoToWall` only show a dialog
};

struct FBOperationParams {
    SocialPlugin::Parameters requestParams{};  // parameters of the post or dialog
    std::string analytics{};               // only for posts and messages: name of the action in ZBAnalytics
    std::optional<bool> blockInterface{};  // only for posts and messages: shows a busy indicator
    std::string userId = "me";
    // Data to load about each friend or received request, such as "name". Default: chosen by the network.
    std::vector<std::string> fields{};
    std::map<std::string, Json> filters{};  // only for friends: keeps those whose fields have these values
    bool invalidateCache = false;
    bool queuePush = false;  // only for `getPermissions`: sends this request before all waiting ones
    FBCallback callback{};
};

namespace ZBFB {

void start(ZBFBConfig config);
void stop();

struct Login {
    SocialPlugin::Permissions permissions = SocialRequestQueue::basicPermissions;
    bool blockInterface = false;
    FBCallback callback{};
};
void login(Login login = {});
void logout(FBCallback callback = {});

// Returns whether the player is logged in now. When the game starts, the player isn't logged in yet.
bool isLoggedIn();

// Returns whether the last login succeeded, even if that was before the game was started. False after a
// logout.
bool didLogin();

// The response is a list of objects with `permission` and `status`.
void getPermissions(FBOperationParams params);

// In the callbacks of these functions, `isDone()` is only true if the player has really posted.
void postToWall(FBOperationParams params);
void postPhotoToWall(FBOperationParams params);
void postPhotoToUserAlbum(FBOperationParams params);
void showDialog(FBOperationParams params);
void showMessageDialog(FBOperationParams params);

void getPlatformInfo();
void getUserInfo(FBOperationParams params);            // the response is a JSON object
void getUserFriends(FBOperationParams params);         // friends who also have the game
void getUserFriendsWithApp(FBOperationParams params);  // the same
void getUserFriendsWithoutApp(FBOperationParams params);

// Returns true if scores are sent to the network. This is a setting of the player. Default: true if they are
// logged in and have granted the permission to post.
bool getEnableScoreSync();
void setEnableScoreSync(bool isEnabled, Callback<void(bool isEnabled)> callback);
// Does nothing if `getEnableScoreSync()` is false. The callback isn't called then.
void setScore(double score, FBOperationParams params);
void getScore(FBOperationParams params);
void deleteScore(FBOperationParams params);

// Does nothing if `didLogin()` is false.
void completeAchievement(const std::string& achievementURL);

void getReceivedRequests(FBOperationParams params);
void showRequestDialog(FBOperationParams params);
void deleteRequest(const std::string& id, FBCallback callback = {});

void getPicture(const FBPictureParams& params, SocialPictures::OnPicture callback);
void getUserListPictures(const Json& userList, FBPictureParams params, SocialPictures::OnPictures callback);

// Opens the developer's page, if possible in the social network's app.
void openFBPage();

// Sends a request for which there is no function above.
void makeRequest(FBRequest request);

}  // namespace ZBFB
