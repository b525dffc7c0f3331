#include "old/v2/ZBFB.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <utility>

#include "platform/Web.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/stores/ZBSettings.h"

namespace old::v2 {

namespace {

using Response = FBRequest::Response;
using Type = FBRequest::Type;

const SocialPlugin::Permissions kBasic{"basic_info"};
const SocialPlugin::Permissions kFriends{"basic_info", "user_friends"};
const SocialPlugin::Permissions kPhotos{"basic_info", "photo_upload"};
const SocialPlugin::Permissions kStream{"basic_info", "publish_stream"};
const SocialPlugin::Permissions kActions{"basic_info", "publish_actions"};

std::string userOf(const FBOperationParams& params) { return escapeForAddress(params.userId); }

}  // namespace

const SocialPlugin::Permissions ZBFB::kPermissions{"basic_info", "user_likes", "friends_likes",
                                                   "publish_stream", "publish_actions"};

ZBFB::ZBFB(SocialPlugin& plugin, std::string appId, double timeoutTime)
    : line_(plugin, std::move(appId),
            {.login = kBasic,
             .asksPermissions = true,
             .timeoutTime = timeoutTime,
             .sendsNextFirst = true,
             .tellsDropped = true,
             .pageEnd = "&"}) {}

void ZBFB::login(FBCallback callback, SocialPlugin::Permissions permissions) {
    line_.makeRequest(
        {.type = Type::kLogin, .permissions = std::move(permissions), .callback = std::move(callback)});
}
void ZBFB::logout(FBCallback callback) {
    line_.makeRequest({.type = Type::kLogout, .callback = std::move(callback)});
}
bool ZBFB::didLogin() { return ZBSettings::read("kZBFBDidLogin", false); }

void ZBFB::count(const char* action, FBRequest request, FBOperationParams params) {
    ZBAnalytics::sendSocialHit("Facebook", action);
    request.params = std::move(params.requestParams);
    request.callback = std::move(params.callback);
    line_.makeRequest(std::move(request));
}

void ZBFB::postToWall(FBOperationParams params) {
    count("Post to Wall",
          {.type = Type::kDialog, .path = "feed", .permissions = kStream, .response = Response::kPost},
          std::move(params));
}
void ZBFB::postPhotoToUserAlbum(FBOperationParams params) {
    count("Post Photo to Album",
          {.path = "me/photos", .httpMethod = "POST", .permissions = kPhotos, .response = Response::kJson},
          std::move(params));
}
void ZBFB::showDialog(FBOperationParams params) {
    count("Show Dialog",
          {.type = Type::kDialog, .path = "feed", .permissions = kStream, .response = Response::kPost},
          std::move(params));
}
void ZBFB::showMessageDialog(FBOperationParams params) {
    count("Send Message",
          {.type = Type::kDialog, .path = "send", .permissions = kStream, .response = Response::kPost},
          std::move(params));
}
void ZBFB::showRequestDialog(FBOperationParams params) {
    count("App Request", {.type = Type::kDialog, .path = "apprequests"}, std::move(params));
}

void ZBFB::getPermissions(FBOperationParams params) {
    line_.makeRequest({.path = userOf(params) + "/permissions",
                       .httpMethod = "GET",
                       .response = Response::kList,
                       .callback = std::move(params.callback)});
}

void ZBFB::getPlatformInfo() { line_.makeRequest({.path = "platform"}); }

void ZBFB::getUserInfo(FBOperationParams params) {
    const std::string fields =
        params.fields.empty() ? "" : fmt::format("?fields={}", fmt::join(params.fields, ","));
    line_.makeRequest({.path = userOf(params) + fields,
                       .httpMethod = "GET",
                       .permissions = kBasic,
                       .response = Response::kJson,
                       .callback = std::move(params.callback)});
}

void ZBFB::getUserFriends(const FBOperationParams& params) {
    const std::string fields =
        params.fields.empty() ? "" : fmt::format("fields={}&", fmt::join(params.fields, ","));
    line_.makeRequest(
        {.path = fmt::format("{}/friends?{}access_token={}&", userOf(params), fields, line_.token()),
         .httpMethod = "GET",
         .permissions = kFriends,
         .response = Response::kList,
         .filters = params.filters,
         .callback = params.callback});
}

void ZBFB::getUserFriendsWithApp(FBOperationParams& params) {
    for (const char* field : {"name", "installed"})
        if (!std::ranges::count(params.fields, field)) params.fields.emplace_back(field);
    params.filters = {{"installed", true}};
    getUserFriends(params);
}

void ZBFB::getReceivedRequests(FBOperationParams params) {
    line_.makeRequest({.path = userOf(params) + "/apprequests",
                       .httpMethod = "GET",
                       .response = Response::kList,
                       .filters = std::move(params.filters),
                       .callback = std::move(params.callback)});
}

void ZBFB::deleteRequest(const std::string& id, FBCallback callback) {
    line_.makeRequest({.path = escapeForAddress(id),
                       .httpMethod = "DELETE",
                       .permissions = kActions,
                       .callback = std::move(callback)});
}

void ZBFB::setScore(double score, FBOperationParams params) {
    line_.makeRequest({.path = userOf(params) + "/scores",
                       .httpMethod = "POST",
                       .params = {{"score", fmt::format("{}", score)}},
                       .permissions = kActions,
                       .callback = std::move(params.callback)});
}

void ZBFB::getScore(FBOperationParams params) {
    line_.makeRequest({.path = userOf(params) + "/scores",
                       .httpMethod = "GET",
                       .response = Response::kList,
                       .callback = std::move(params.callback)});
}

void ZBFB::deleteScore(FBOperationParams params) {
    line_.makeRequest({.path = userOf(params) + "/scores",
                       .httpMethod = "DELETE",
                       .permissions = kActions,
                       .callback = std::move(params.callback)});
}

}  // namespace old::v2
