#include "old/v1/ZBFB.h"

#include <fmt/format.h>

#include <utility>

#include "platform/Dialog.h"
#include "zblibrary/storage/ZBSettings.h"

namespace old::v1 {

using Response = FBRequest::Response;

const SocialPlugin::Permissions ZBFB::kPermissions{"basic_info", "publish_stream", "user_likes",
                                                   "friends_likes", "publish_actions"};

ZBFB::ZBFB(SocialPlugin& plugin, Config config)
    : config_(std::move(config)),
      queue_(plugin, config_.appId,
             {.loginPermissions = kPermissions, .showsErrors = true, .logsRequests = true}) {}

void ZBFB::send(FBRequest request, OnResponse callback) {
    if (callback)
        request.callback = [callback = std::move(callback)](const FBResult& answer) {
            callback(answer.response);
        };
    queue_.makeRequest(std::move(request));
}

void ZBFB::login(OnResponse callback, SocialPlugin::Permissions permissions) {
    send({.type = FBRequest::Type::kLogin, .permissions = std::move(permissions)}, std::move(callback));
}

void ZBFB::logout(OnResponse callback) { send({.type = FBRequest::Type::kLogout}, std::move(callback)); }
bool ZBFB::didLogin() { return ZBSettings::read("kZBFBDidLogin", false); }

void ZBFB::postToWall(SocialPlugin::Parameters info, OnResponse callback, const std::string& userId) {
    if (!callback)
        callback = [](const Json& response) {
            if (response.is_object())
                Dialog::show({.title = "Share on Facebook", .message = "Message posted!", .buttons = {"Ok"}});
        };
    send({.path = urlEncode(userId) + "/feed",
          .httpMethod = "POST",
          .params = std::move(info),
          .response = Response::kJson},
         std::move(callback));
}

void ZBFB::postPhotoToUserAlbum(const std::string& baseDir, const std::string& fileName,
                                OnResponse callback) {
    const Json source{{"baseDir", baseDir}, {"filename", fileName}, {"type", "image"}};
    send({.path = "me/photos",
          .httpMethod = "POST",
          .params = {{"source", toText(source)}},
          .response = Response::kJson},
         std::move(callback));
}

void ZBFB::showDialog() { send({.type = FBRequest::Type::kDialog, .path = "stream.publish"}, {}); }
void ZBFB::getPlatformInfo() { send({.path = "platform"}, {}); }

void ZBFB::getUserInfo(OnResponse callback, const std::string& userId) {
    send({.path = urlEncode(userId), .response = Response::kJson},
         [this, callback = std::move(callback), userId](const Json& response) {
             if (const std::string id = textIn(response, "id"); userId == "me" && !id.empty()) userId_ = id;
             callback(response);
         });
}

void ZBFB::getUserFriends(OnResponse callback, const std::string& userId) {
    send({.path = urlEncode(userId) + "/friends", .response = Response::kList}, std::move(callback));
}

void ZBFB::getUserFriendsWithApp(OnResponse callback, const std::string& userId) {
    send({.path = urlEncode(userId) + "/friends?fields=name,installed",
          .response = Response::kList,
          .filters = {{"installed", true}}},
         std::move(callback));
}

void ZBFB::likeObject(const std::string& objectId, OnResponse callback) {
    queue_.makeRequest({.path = urlEncode(objectId) + "/likes",
                        .httpMethod = "POST",
                        .callback = [callback = std::move(callback)](const FBResult& answer) {
                            callback(answer.isDone() ? Json::array() : answer.response);
                        }});
}

void ZBFB::withUserId(Callback<void()> action) {
    if (!userId_.empty()) return action();
    getUserInfo([this, action = std::move(action)](const Json&) {
        if (!userId_.empty()) action();
    });
}

void ZBFB::post(const std::string& path, Callback<void(const Json&)> onEnd) {
    auto& request = posts_.emplace_back();
    request = WebRequest(
        {.url = fmt::format("{}{}/{}&access_token={}", config_.baseUrl, urlEncode(userId_), path,
                            urlEncode(config_.appToken)),
         .method = "POST",
         .acceptsErrorStatus = true,
         .onResponse = [this, &request, onEnd = std::move(onEnd)](const auto& body, const auto&) {
             // A response that isn't JSON, such as the error page of a server, counts as an error.
             const Json answer = parseJson(body.value_or("")).value_or(Json{{"error", Json::object()}});
             posts_.remove_if([&](const WebRequest& each) { return &each == &request; });
             onEnd(answer);
         }});
}

void ZBFB::setScore(double score, Callback<void()> callback) {
    withUserId([this, score, callback = std::move(callback)] {
        post(fmt::format("scores?score={}", score), [callback](const Json&) { callback(); });
    });
}

void ZBFB::completeAchievement(const std::string& achievementURL, Callback<void(bool)> callback) {
    withUserId([this, achievementURL, callback = std::move(callback)] {
        std::string encodedUrl;  // encodes only characters that are special in a query
        for (const char character : achievementURL)
            encodedUrl += std::string_view("&# %+").find(character) == std::string_view::npos
                              ? std::string(1, character)
                              : urlEncode(std::string(1, character));
        post("achievements?achievement=" + encodedUrl, [callback](const Json& answer) {
            constexpr int kAlreadyCompleted = 3501;
            const Json& error = fieldIn(answer, "error");
            callback(error.is_null() || fieldIn(error, "code") == kAlreadyCompleted);
        });
    });
}

}  // namespace old::v1
