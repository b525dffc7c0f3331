// The player's data on the social network: user info, requests from other players, and pictures. The last
// known data is saved, so screens can show it at once. When the network sends newer data, the service
// announces the change.
//
//     userInfo_ = ZBNotification::listenFor(kFacebookService, std::string("userInfo"),
//                                           [this](const Json& user, auto&) { show(user); });
//     ZBFBService::fetchUserInfo();
#pragma once

#include <string>

#include "platform/Json.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/social/ZBFB.h"

// Announces the player's data on the social network. The payload is a value and its key. "loggedIn" is true
// or false. "userInfo", "inboundRequests" and "pictures" are null if there is no data.
inline const Notification<Json, std::string> kFacebookService{"kFacebookService"};

struct ZBFBServiceConfig {
    std::string filename = "zbfbservice.json";
    Phases notificationsPrefix{};  // added before the phases of each notification; see ZBNotification.h
    bool shouldNotifyNils = true;  // whether a notification is sent when data is removed
};

// In `kFacebookService`, the value for "pictures" is a map from user ids to these entries.
struct FBPictureEntry {
    std::string filename;
    std::string directory = "TemporaryDirectory";
    double width = 40;  // content units
    double height = 40;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(FBPictureEntry, filename, directory, width, height)

namespace ZBFBService {

// Before `start` and after `stop`, the other functions do nothing.
void start(ZBFBServiceConfig config = {});  // loads the saved data and announces it
void stop();                                // announces all data as removed, but keeps the file

void connect();
void disconnect();  // also deletes the saved data

// `connect` and `disconnect` use these callbacks. If you call ZBFB directly instead, pass them yourself:
// ZBFB::login({.callback = ZBFBService::onFacebookLogin}).
void onFacebookLogin(const FBAnswer& answer);
void onFacebookLogout(const FBAnswer& answer);

void broadcastCurrentState();

void fetchUserInfo();

struct InboundRequests {
    bool filterDuplicatedRequests = false;
};
// Loads the requests from other players. Requests without data are deleted on the network. If
// `filterDuplicatedRequests` is true, only one of several equal requests from the same sender is kept.
void fetchInboundRequests(InboundRequests params = {});

struct Picture {
    std::string userId{};  // default: the player who is logged in
    double width = 40;     // content units
    double height = 40;
};
void fetchPicture(const Picture& picture = {});

void sendRequest(SocialPlugin::Parameters request, FBCallback callback = {});
void deleteRequest(const std::string& id, FBCallback callback = {});
void deleteAllInboundRequests();

}  // namespace ZBFBService
