#include "old/v2/ZBFB.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <utility>

#include "platform/Web.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/storage/ZBSettings.h"

namespace old::v2 {

namespace {

using Response = FBRequest::Response;
using Type = FBRequest::Type;

const SocialPlugin::Permissions kBasic{"basic_info"};
const SocialPlugin::Permissions kFriends{"basic_info", "user_friends"};
const SocialPlugin::Permissions kPhotos{"basic_info", "photo_upload"};
const SocialPlugin::Permissions kStream{"basic_info", "publish_stream"};
const SocialPlugin::Permissions kActions{"basic_info", "publish_actions"};

std::string userOf(const FBOperationParams& params) { return urlEncode(params.userId); }

std::string fieldsOf(const FBOperationParams& params) {
    return params.fields.empty() ? "" : fmt::format("fields={}", fmt::join(params.fields, ","));
}

}  // namespace

const SocialPlugin::Permissions ZBFB::kPermissions{"basic_info", "user_likes", "friends_likes",
                                                   "publish_stream", "publish_actions"};

ZBFB::ZBFB(SocialPlugin& plugin, std::string appId, double timeoutTime)
    : pictures_([this](FBRequest request) { queue_.makeRequest(std::move(request)); }),
      queue_(plugin, std::move(appId),
             {.loginPermissions = kBasic,
              .checksPermissions = true,
              .timeoutTime = timeoutTime,
              .sendsNextFirst = true,
              .notifiesDropped = true,
              .nextPageSuffix = "&",
              .onLoginChanged = [this](bool isLoggedIn) {
                  permissions_.clear();  // a login can change them
                  // The next player must not get the pictures of this one.
                  if (!isLoggedIn) pictures_.clearCache();
              }}) {}

void ZBFB::login(FBCallback callback, SocialPlugin::Permissions permissions) {
    queue_.makeRequest(
        {.type = Type::kLogin, .permissions = std::move(permissions), .callback = std::move(callback)});
}
void ZBFB::logout(FBCallback callback) {
    queue_.makeRequest({.type = Type::kLogout, .callback = std::move(callback)});
}
bool ZBFB::didLogin() { return ZBSettings::read("kZBFBDidLogin", false); }

std::string ZBFB::withToken(const std::string& query) const {
    return fmt::format("?{}access_token={}&", query, queue_.token());
}

void ZBFB::sendCounted(const char* action, FBRequest request, FBOperationParams params) {
    ZBAnalytics::sendSocialHit("Facebook", action);
    request.params = std::move(params.requestParams);
    request.callback = std::move(params.callback);
    queue_.makeRequest(std::move(request));
}

void ZBFB::postToWall(FBOperationParams params) {
    sendCounted("Post to Wall",
                {.type = Type::kDialog, .path = "feed", .permissions = kStream, .response = Response::kPost},
                std::move(params));
}
void ZBFB::postPhotoToUserAlbum(FBOperationParams params) {
    sendCounted(
        "Post Photo to Album",
        {.path = "me/photos", .httpMethod = "POST", .permissions = kPhotos, .response = Response::kJson},
        std::move(params));
}
void ZBFB::showDialog(FBOperationParams params) {
    sendCounted("Show Dialog",
                {.type = Type::kDialog, .path = "feed", .permissions = kStream, .response = Response::kPost},
                std::move(params));
}
void ZBFB::showMessageDialog(FBOperationParams params) {
    sendCounted("Send Message",
                {.type = Type::kDialog, .path = "send", .permissions = kStream, .response = Response::kPost},
                std::move(params));
}
void ZBFB::showRequestDialog(FBOperationParams params) {
    sendCounted("App Request", {.type = Type::kDialog, .path = "apprequests"}, std::move(params));
}

void ZBFB::getPermissions(FBOperationParams params) {
    const auto known = permissions_.find(params.userId);
    if (known != permissions_.end() && !params.invalidateCache) {
        params.callback(FBResult(known->second));
        return;
    }
    queue_.makeRequest({.path = userOf(params) + "/permissions",
                        .httpMethod = "GET",
                        .response = Response::kList,
                        .queuePush = params.queuePush,
                        .callback = [this, user = params.userId,
                                     callback = std::move(params.callback)](const FBResult& answer) {
                            if (answer.isDone()) permissions_.insert_or_assign(user, answer);
                            callback(answer);
                        }});
}

void ZBFB::getPlatformInfo() { queue_.makeRequest({.path = "platform"}); }

void ZBFB::getUserInfo(FBOperationParams params) {
    queue_.makeRequest({.path = userOf(params),
                        .permissions = kBasic,
                        .response = Response::kJson,
                        .callback = std::move(params.callback)});
}

void ZBFB::getUserFriends(const FBOperationParams& params) {
    makeWithToken(queue_, kFriends, params.callback, [this, params] {
        const std::string fields = fieldsOf(params);
        return FBRequest{.path = userOf(params) + "/friends" + withToken(fields.empty() ? "" : fields + "&"),
                         .httpMethod = "GET",
                         .response = Response::kList,
                         .filters = params.filters};
    });
}

void ZBFB::getUserFriendsWithApp(FBOperationParams& params) {
    for (const char* field : {"name", "installed"})
        if (!std::ranges::count(params.fields, field)) params.fields.emplace_back(field);
    params.filters = {{"installed", true}};
    getUserFriends(params);
}

void ZBFB::getReceivedRequests(FBOperationParams params) {
    const std::string fields = fieldsOf(params);
    queue_.makeRequest({.path = userOf(params) + "/apprequests" + (fields.empty() ? "" : "?" + fields),
                        .httpMethod = "GET",
                        .response = Response::kList,
                        .callback = std::move(params.callback)});
}

void ZBFB::deleteRequest(const std::string& id, FBCallback callback) {
    if (id.empty()) {
        callback({FBResult::Outcome::kError});
        return;
    }
    makeWithToken(queue_, kActions, callback, [this, id = urlEncode(id)] {
        return FBRequest{.path = id + withToken("method=delete&"), .httpMethod = "POST"};
    });
}

void ZBFB::setScore(double score, FBOperationParams params) {
    makeWithToken(queue_, kActions, params.callback, [this, score, user = userOf(params)] {
        return FBRequest{.path = user + "/scores" + withToken(fmt::format("score={}&", score)),
                         .httpMethod = "POST"};
    });
}

void ZBFB::getScore(FBOperationParams params) {
    queue_.makeRequest({.path = userOf(params) + "/scores",
                        .httpMethod = "GET",
                        .response = Response::kList,
                        .callback = std::move(params.callback)});
}

void ZBFB::deleteScore(FBOperationParams params) {
    makeWithToken(queue_, kActions, params.callback, [this, user = userOf(params)] {
        return FBRequest{.path = user + "/scores" + withToken("method=delete&"), .httpMethod = "POST"};
    });
}

void ZBFB::getPicture(const FBPictureParams& params, SocialPictures::OnPicture callback) {
    pictures_.getPicture(params, std::move(callback));
}
void ZBFB::getUserListPictures(const Json& userList, FBPictureParams params,
                               SocialPictures::OnPictures callback) {
    pictures_.getUserListPictures(userList, std::move(params), std::move(callback));
}

}  // namespace old::v2
