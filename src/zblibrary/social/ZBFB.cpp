#include "zblibrary/social/ZBFB.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <utility>

#include "platform/Dialog.h"
#include "platform/Journal.h"
#include "platform/Timer.h"
#include "platform/Web.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/social/NoSocialNetwork.h"
#include "zblibrary/storage/ZBSettings.h"

namespace ZBFB {

namespace {

constexpr std::string_view kDidLogin = "kZBFBDidLogin";
constexpr std::string_view kData = "kZBFBData";
constexpr auto kScoreSync = "enabledScoreSync";

const SocialPlugin::Permissions kPublish{"public_profile", "publish_actions"};
const SocialPlugin::Permissions kFriends{"public_profile", "user_friends"};

using Response = FBRequest::Response;

SocialPlugin& networkOr(SocialPlugin& fallback) {
    SocialPlugin* const found = NativePlugin<SocialPlugin>::tryFind(kSocialPlugin);
    return found ? *found : fallback;
}

struct State {
    explicit State(ZBFBConfig given)
        : config(std::move(given)),
          queue({.plugin = networkOr(noNetwork),
                 .appId = config.appId,
                 .timeoutTime = config.timeoutTime,
                 .onLoginChanged = [this](bool isLoggedIn) {
                     ZBSettings::write(kDidLogin, isLoggedIn);
                     permissions.clear();  // a login may have changed them
                     // The cache may contain pictures of "me". The next "me" may be another player.
                     if (!isLoggedIn) pictures.clearCache();
                 }}) {}

    ZBFBConfig config;
    NoSocialNetwork noNetwork;
    std::map<std::string, FBResult> permissions;  // responses of `getPermissions`, by user id
    SocialPictures pictures{makeRequest};
    SocialRequestQueue queue;
    std::vector<Callback<void()>> pendingCallbacks;
    ServiceTimer pendingTimer;
};
Service<State> state{"ZBFB"};

std::string escapedUser(const FBOperationParams& params) { return urlEncode(params.userId); }

// Adds the player's token: "a=1&" becomes "?a=1&access_token=...&".
std::string withToken(const std::string& query) {
    return fmt::format("?{}access_token={}&", query, state->queue.token());
}

std::string fieldsOf(const FBOperationParams& params) {
    return params.fields.empty() ? "" : fmt::format("fields={}", fmt::join(params.fields, ","));
}

void post(FBRequest request, FBOperationParams params, const char* label, bool blocksInterface) {
    request.params = std::move(params.requestParams);
    request.analytics = params.analytics.empty() ? label : params.analytics;
    request.blockInterface = params.blockInterface.value_or(blocksInterface);
    request.callback = std::move(params.callback);
    makeRequest(std::move(request));
}

// Used for tests (`ZBFBConfig::simulatePosting`). Shows a dialog instead of posting. "Yes" counts as posted.
void simulatePost(const FBOperationParams& params) {
    const auto description = params.requestParams.find("description");
    Dialog::show(
        {.title = "DummyZBFB",
         .message = fmt::format("Do you wish to share the following message? '{}'",
                                description == params.requestParams.end() ? "" : description->second),
         .buttons = {"Yes", "No"},
         .secondaryButton = 2,
         .onClose = [callback = params.callback](int button) {
             constexpr auto kLabel = "ZB-Post to Wall";
             const bool isShared = button == 1;
             Journal::note(
                 isShared
                     ? fmt::format("DummyZBFB: would send a '{}' analytics.", kLabel)
                     : fmt::format("DummyZBFB: would send a 'FB-Error ({}): <err msg>' analytics.", kLabel));
             callback({isShared ? FBResult::Outcome::kDone : FBResult::Outcome::kCancelled});
         }});
}

Json storedData() {
    const Json* const data = ZBSettings::find(kData);
    return data && data->is_object() ? *data : Json::object();
}

void storeScoreSync(bool isEnabled) {
    Json data = storedData();
    data[kScoreSync] = isEnabled;
    ZBSettings::write(kData, std::move(data), Saving::kLater);
}

void findFriends(FBOperationParams params, const char* pathSuffix) {
    const auto callback = std::move(params.callback);
    makeWithToken(state->queue, kFriends, callback, [params = std::move(params), pathSuffix] {
        const std::string fields = fieldsOf(params);
        return FBRequest{
            .path = escapedUser(params) + pathSuffix + withToken(fields.empty() ? "" : fields + "&"),
            .httpMethod = "GET",
            .response = Response::kList,
            .filters = params.filters};
    });
}

}  // namespace

void start(ZBFBConfig config) {
    if (!ZBSettings::find(kData)) ZBSettings::write(kData, Json::object());
    state.emplace(std::move(config));
}
void stop() { state.reset(); }

void makeRequest(FBRequest request) { state->queue.makeRequest(std::move(request)); }

void login(Login login) {
    makeRequest({.type = FBRequest::Type::kLogin,
                 .permissions = std::move(login.permissions),
                 .blockInterface = login.blockInterface,
                 .callback = std::move(login.callback)});
}
void logout(FBCallback callback) {
    makeRequest({.type = FBRequest::Type::kLogout, .callback = std::move(callback)});
}
bool isLoggedIn() { return state->queue.isLoggedIn(); }
bool didLogin() { return ZBSettings::read(kDidLogin, false); }

void getPermissions(FBOperationParams params) {
    const auto known = state->permissions.find(params.userId);
    if (known != state->permissions.end() && !params.invalidateCache) {
        params.callback(FBResult(known->second));
        return;
    }
    makeRequest({.path = escapedUser(params) + "/permissions",
                 .httpMethod = "GET",
                 .response = Response::kList,
                 .queuePush = params.queuePush,
                 .callback = [user = params.userId, callback = params.callback](const FBResult& answer) {
                     if (answer.isDone()) state->permissions.insert_or_assign(user, answer);
                     callback(answer);
                 }});
}

void postToWall(FBOperationParams params) {
    if (state->config.simulatePosting) return simulatePost(params);
    post({.type = FBRequest::Type::kDialog,
          .path = "feed",
          .permissions = SocialRequestQueue::basicPermissions,
          .response = Response::kPost},
         std::move(params), "ZB-Post to Wall", true);
}
void postPhotoToWall(FBOperationParams params) { postToWall(std::move(params)); }

void postPhotoToUserAlbum(FBOperationParams params) {
    post({.path = "me/photos", .httpMethod = "POST", .permissions = kPublish, .response = Response::kJson},
         std::move(params), "ZB-Post Photo to Album", true);
}

void showDialog(FBOperationParams params) {
    post({.type = FBRequest::Type::kDialog,
          .path = "feed",
          .permissions = kPublish,
          .response = Response::kPost},
         std::move(params), "", false);
}
void showMessageDialog(FBOperationParams params) {
    post({.type = FBRequest::Type::kDialog,
          .path = "send",
          .permissions = kPublish,
          .response = Response::kPost},
         std::move(params), "ZB-Send Message", false);
}

void getPlatformInfo() { makeRequest({.path = "platform"}); }

void getUserInfo(FBOperationParams params) {
    makeRequest({.path = escapedUser(params),
                 .permissions = SocialRequestQueue::basicPermissions,
                 .response = Response::kJson,
                 .callback = std::move(params.callback)});
}

void getUserFriends(FBOperationParams params) { findFriends(std::move(params), "/friends"); }
void getUserFriendsWithApp(FBOperationParams params) { getUserFriends(std::move(params)); }
void getUserFriendsWithoutApp(FBOperationParams params) {
    findFriends(std::move(params), "/invitable_friends");
}

bool getEnableScoreSync() {
    const Json isEnabled = storedData().value(kScoreSync, Json());
    return isEnabled.is_boolean() ? isEnabled.get<bool>() : state->queue.isGranted(kPublish);
}

void setEnableScoreSync(bool isEnabled, Callback<void(bool)> callback) {
    if (isEnabled && !state->queue.isGranted(kPublish))
        return login({.permissions = kPublish, .callback = [callback = std::move(callback)](const FBResult&) {
                          const bool isGranted = state->queue.isGranted(kPublish);
                          storeScoreSync(isGranted);
                          callback(isGranted);
                      }});
    storeScoreSync(isEnabled);
    state->pendingCallbacks.push_back([callback = std::move(callback), isEnabled] { callback(isEnabled); });
    state->pendingTimer = ServiceTimer({.onTick = [] {
        for (const auto& call : std::exchange(state->pendingCallbacks, {})) call();
    }});
}

void setScore(double score, FBOperationParams params) {
    if (!getEnableScoreSync()) return;
    Journal::note("setting score");
    makeWithToken(state->queue, kPublish, params.callback, [score, user = escapedUser(params)] {
        return FBRequest{.path = user + "/scores" + withToken(fmt::format("score={}&", score)),
                         .httpMethod = "POST"};
    });
}
void getScore(FBOperationParams params) {
    makeRequest({.path = escapedUser(params) + "/scores",
                 .httpMethod = "GET",
                 .response = Response::kList,
                 .callback = std::move(params.callback)});
}
void deleteScore(FBOperationParams params) {
    makeWithToken(state->queue, kPublish, params.callback, [user = escapedUser(params)] {
        return FBRequest{.path = user + "/scores" + withToken("method=delete&"), .httpMethod = "POST"};
    });
}

void completeAchievement(const std::string& achievementURL) {
    if (!didLogin()) return;
    makeRequest({.path = "me/achievements",
                 .httpMethod = "POST",
                 .params = {{"achievement", achievementURL}},
                 .permissions = kPublish});
}

void getReceivedRequests(FBOperationParams params) {
    const std::string fields = fieldsOf(params);
    makeRequest({.path = escapedUser(params) + "/apprequests" + (fields.empty() ? "" : "?" + fields),
                 .httpMethod = "GET",
                 .response = Response::kList,
                 .callback = std::move(params.callback)});
}
void showRequestDialog(FBOperationParams params) {
    makeRequest({.type = FBRequest::Type::kDialog,
                 .path = "apprequests",
                 .params = std::move(params.requestParams),
                 .callback = std::move(params.callback)});
}
void deleteRequest(const std::string& id, FBCallback callback) {
    if (id.empty()) {
        callback({FBResult::Outcome::kError});
        return;
    }
    makeWithToken(state->queue, kPublish, callback, [id = urlEncode(id)] {
        return FBRequest{.path = id + withToken("method=delete&"), .httpMethod = "POST"};
    });
}

void getPicture(const FBPictureParams& params, SocialPictures::OnPicture callback) {
    state->pictures.getPicture(params, std::move(callback));
}
void getUserListPictures(const Json& userList, FBPictureParams params, SocialPictures::OnPictures callback) {
    state->pictures.getUserListPictures(userList, std::move(params), std::move(callback));
}

void openFBPage() {
    const ZBFBConfig& config = state->config;
    const Platform platform = ZBDevices::platform();
    // Open the social network's app only on Android and iOS. Elsewhere, `openUrl` can't detect a missing app.
    const bool mayHaveApp = platform.android || platform.ios;
    if (mayHaveApp && Dialog::openUrl(config.pageAppLink)) return;
    if (config.pageUrl.empty())
        Dialog::show({.title = "Friends", .message = "There is no page for friends yet.", .buttons = {"Ok"}});
    else if (!Dialog::openUrl(config.pageUrl))
        Dialog::show({.title = "Error",
                      .message = "The page can't be opened because there is no web browser.",
                      .buttons = {"Ok"}});
}

}  // namespace ZBFB
