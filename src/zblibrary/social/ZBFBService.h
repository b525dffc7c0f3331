// What the game shows of the player's account on the social network: his record, the requests that others
// have sent him, and pictures. It is kept over the end of the program, and every change is announced, so that
// screens listen and never wait for the network.
//
//     userInfo_ = ZBNotification::listenFor(kFacebookService, std::string("userInfo"),
//                                           [this](const Json& user, auto&) { show(user); });
//     ZBFBService::fetchUserInfo();
#pragma once

#include <string>

#include "platform/Json.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/social/ZBFB.h"

// With the value and its key: "userInfo", "inboundRequests", "pictures", each null when there is none, and
// "loggedIn", true or false.
inline const Notification<Json, std::string> kFacebookService{"kFacebookService"};

struct ZBFBServiceConfig {
    std::string filename = "zbfbservice.json";
    Phases notificationsPrefix{};  // before the key: {"mine", "userInfo"}
    bool shouldNotifyNils = true;  // whether what is gone is announced
};

// A picture as "pictures" holds it under the identifier of its user.
struct FBPictureEntry {
    std::string filename;
    std::string directory = "TemporaryDirectory";
    double width = 40;  // content units
    double height = 40;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(FBPictureEntry, filename, directory, width, height)

namespace ZBFBService {

// Between these two; at other times all others do nothing.
void start(ZBFBServiceConfig config = {});  // announces what the last run has kept
void stop();                                // announces that nothing is there

void connect();
void disconnect();  // forgets everything

// For a game that logs in and out by itself: ZBFB::login({.callback = ZBFBService::onFacebookLogin}).
void onFacebookLogin(const FBAnswer& answer);
void onFacebookLogout(const FBAnswer& answer);

void broadcastCurrentState();

void fetchUserInfo();

// Those that say nothing are deleted on the network, and, if wanted, all but the first of equal ones.
struct InboundRequests {
    bool filterDuplicatedRequests = false;
};
void fetchInboundRequests(InboundRequests params = {});

struct Picture {
    std::string userId{};  // left out: the player's own
    double width = 40;     // content units
    double height = 40;
};
void fetchPicture(const Picture& picture = {});

void sendRequest(SocialPlugin::Parameters request, FBCallback callback = {});
void deleteRequest(const std::string& id, FBCallback callback = {});
void deleteAllInboundRequests();

}  // namespace ZBFBService
