// The one way to the social network: posts, friends, scores, requests and pictures. Each call waits its turn
// and logs the player in if need be; its callback comes later, and only `isDone` is a success.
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
    std::string appId{};           // of the game on the network
    double timeoutTime = 300'000;  // ms until a request is given up
    std::string pageAppLink{};     // the maker's page in the network's app
    std::string pageUrl{};         // and on the web; left out: the player is told that there is none
    bool simulatePosting = false;  // instead of posting, as a stand-in for trying it out
};

struct FBOperationParams {
    SocialPlugin::Parameters requestParams{};  // of the post or dialog
    std::string analytics{};                   // counts it under another name than its own
    std::optional<bool> blockInterface{};      // left out: as it suits the operation
    std::string userId = "me";
    std::vector<std::string> fields{};      // of a record; left out: the network's choice
    std::map<std::string, Json> filters{};  // what an entry of a list must hold to be kept
    bool invalidateCache = false;
    bool queuePush = false;  // of `getPermissions`: before all who wait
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
bool isLoggedIn();  // in this run
bool didLogin();    // what the player has last chosen, also in earlier runs

// A list of records with `permission` and `status`.
void getPermissions(FBOperationParams params);

// Done only when the player has really posted.
void postToWall(FBOperationParams params);
void postPhotoToWall(FBOperationParams params);
void postPhotoToUserAlbum(FBOperationParams params);
void showDialog(FBOperationParams params);
void showMessageDialog(FBOperationParams params);

void getPlatformInfo();
void getUserInfo(FBOperationParams params);     // one record
void getUserFriends(FBOperationParams params);  // who have the game
void getUserFriendsWithApp(FBOperationParams params);
void getUserFriendsWithoutApp(FBOperationParams params);

// Whether scores go to the network: the player's own word, or else what he has permitted.
bool getEnableScoreSync();
void setEnableScoreSync(bool isEnabled, Callback<void(bool isEnabled)> callback);
void setScore(double score, FBOperationParams params);  // nothing at all happens while that is off
void getScore(FBOperationParams params);
void deleteScore(FBOperationParams params);

void completeAchievement(const std::string& achievementURL);  // of a player who has logged in before

void getReceivedRequests(FBOperationParams params);
void showRequestDialog(FBOperationParams params);
void deleteRequest(const std::string& id, FBCallback callback = {});

void getPicture(const FBPictureParams& params, SocialPictures::OnPicture callback);
void getUserListPictures(const Json& userList, FBPictureParams params, SocialPictures::OnPictures callback);

// The maker's page, in the network's own app where there is one.
void openFBPage();

// For what belongs to the client but has a file of its own.
void makeRequest(FBRequest request);

}  // namespace ZBFB
