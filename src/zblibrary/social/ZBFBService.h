// The player's data on the social network: user info, requests from other players, and pictures. The data is
// saved, and each change is announced. So screens can show it at once instead of waiting for the network.
//
//     userInfo_ = ZBNotification::listenFor(kFacebookService, std::string("userInfo"),
//                                           [this](const Json& user, auto&) { show(user); });
//     ZBFBService::fetchUserInfo();
#pragma once

#include <string>

#include "platform/Json.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/social/ZBFB.h"

// Sent with a value and its key. The values for "userInfo", "inboundRequests" and "pictures" are null if
// there is no data. The value for "loggedIn" is true or false.
inline const Notification<Json, std::string> kFacebookService{"kFacebookService"};

struct ZBFBServiceConfig {
    std::string filename = "zbfbservice.json";
    Phases notificationsPrefix{};  // {"mine"} changes the phases {"userInfo"} to {"mine", "userInfo"}
    bool shouldNotifyNils = true;  // whether removed data is announced
};

// An entry of "pictures", which is a map by user id.
struct FBPictureEntry {
    std::string filename;
    std::string directory = "TemporaryDirectory";
    double width = 40;  // content units
    double height = 40;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(FBPictureEntry, filename, directory, width, height)

namespace ZBFBService {

// All other functions do nothing before `start` and after `stop`.
void start(ZBFBServiceConfig config = {});  // loads the saved data and announces it
void stop();                                // announces all data as removed, but keeps the file

void connect();
void disconnect();  // also deletes the saved data

// If you don't use `connect` and `disconnect`, pass these callbacks to ZBFB:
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
    std::string userId{};  // default: the player
    double width = 40;     // content units
    double height = 40;
};
void fetchPicture(const Picture& picture = {});

void sendRequest(SocialPlugin::Parameters request, FBCallback callback = {});
void deleteRequest(const std::string& id, FBCallback callback = {});
void deleteAllInboundRequests();

}  // namespace ZBFBService
