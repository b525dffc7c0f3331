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

// Passes the player's data from the social network to listeners. The payload is a value and its key. The
// value of "loggedIn" is true or false. The values of "userInfo", "inboundRequests" and "pictures" are null
// or empty if there is no data.
inline const Notification<Json, std::string> kFacebookService{"kFacebookService"};

struct ZBFBServiceConfig {
    std::string filename = "zbfbservice.json";
    // Added in front of the topic of each notification. For example, {"mine"} changes the topic {"userInfo"}
    // to {"mine", "userInfo"}. Listeners can select notifications by topic; see ZBNotification.h.
    Phases notificationsPrefix{};
    bool shouldNotifyNils = true;  // whether listeners are notified of deleted data, for example at a logout
};

// A downloaded picture. If the key of a `kFacebookService` notification is "pictures", its value is a map
// from user ids to these entries.
struct FBPictureEntry {
    std::string filename;
    std::string directory = "TemporaryDirectory";
    double width = 40;  // content units, see Screen.h
    double height = 40;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(FBPictureEntry, filename, directory, width, height)

namespace ZBFBService {

// Before `start` and after `stop`, the other functions do nothing.
void start(ZBFBServiceConfig config = {});  // loads the saved data and notifies the listeners
void stop();                                // removes the data from memory, but keeps the file

void connect();
void disconnect();  // also deletes the saved data

// `connect` and `disconnect` use these callbacks. If you call ZBFB directly instead, pass them yourself:
// ZBFB::login({.callback = ZBFBService::onFacebookLogin}).
void onFacebookLogin(const FBResult& answer);
void onFacebookLogout(const FBResult& answer);

void broadcastCurrentState();

void fetchUserInfo();

struct InboundRequests {
    bool filterDuplicatedRequests = false;  // deletes repeated requests with the same sender and data
};
// Loads the requests from other players. Requests without a text in their field `data` are deleted on the
// network's server.
void fetchInboundRequests(InboundRequests params = {});

struct Picture {
    std::string userId{};  // default: the player who is logged in
    double width = 40;     // content units, see Screen.h
    double height = 40;
};
void fetchPicture(const Picture& picture = {});

void sendRequest(SocialPlugin::Parameters request, FBCallback callback = {});
void deleteRequest(const std::string& id, FBCallback callback = {});
void deleteAllInboundRequests();

}  // namespace ZBFBService
