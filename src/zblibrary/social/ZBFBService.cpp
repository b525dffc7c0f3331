#include "zblibrary/social/ZBFBService.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/storage/ZBAsyncData.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ZBFBService {

namespace {

constexpr auto kUserInfo = "userInfo";
constexpr auto kInboundRequests = "inboundRequests";
constexpr auto kPictures = "pictures";

struct State {
    ZBFBServiceConfig config;
    ZBAsyncData<Json> data{{.notification = kFacebookService,
                            .filename = config.filename,
                            .dataNotifications = {{kUserInfo, {}}, {kInboundRequests, {}}, {kPictures, {}}},
                            .notificationsPrefix = config.notificationsPrefix,
                            .shouldNotifyNils = config.shouldNotifyNils,
                            .staticFields = true}};
    int sessionNumber = 0;  // incremented at each logout
    bool isStopping = false;
};
Service<State> state{"ZBFBService"};

// Wraps a callback so that it isn't called if the player has logged out since the request.
template <class Callback>
auto ifSameSession(Callback callback) {
    return [callback = std::move(callback), player = state->sessionNumber](const auto& answer) {
        if (state && state->sessionNumber == player) callback(answer);
    };
}

Json stored(const std::string& key) {
    const auto& data = state->data.localData();
    const auto found = data.find(key);
    return found == data.end() ? Json() : found->second;
}

void store(const std::string& key, Json value) { state->data.writeLocalDataAndSave(key, std::move(value)); }

std::string idOf(const Json& record) {
    const Json& id = fieldIn(record, "id");
    return id.is_string() ? id.get<std::string>() : id.is_number() ? id.dump() : "";
}

std::optional<Json> dataOf(const Json& request) {
    const Json& data = fieldIn(request, "data");
    return data.is_string() ? std::optional(parseJson(data.get<std::string>()).value_or(data)) : std::nullopt;
}

// Returns the ids of requests with the same data as an earlier request from the same sender.
std::vector<std::string> findDuplicates(const Json& requests) {
    std::vector<std::string> duplicateIds;
    std::map<std::string, std::vector<Json>> dataBySender;
    for (const Json& request : requests) {
        const std::string sender = idOf(fieldIn(request, "from"));
        const auto data = dataOf(request);
        if (sender.empty() || !data) continue;
        auto& senderData = dataBySender[sender];
        if (std::ranges::find(senderData, *data) == senderData.end())
            senderData.push_back(*data);
        else
            duplicateIds.push_back(idOf(request));
    }
    return duplicateIds;
}

void handleInboundRequests(const Json& requests, bool filterDuplicatedRequests) {
    if (!requests.is_array() || requests.empty()) return;
    const auto duplicateIds =
        filterDuplicatedRequests ? findDuplicates(requests) : std::vector<std::string>();
    Json kept = Json::array();
    for (const Json& request : requests) {
        const std::string id = idOf(request);
        const bool isDuplicate = std::ranges::find(duplicateIds, id) != duplicateIds.end();
        if (!isDuplicate && dataOf(request)) {
            kept.push_back(request);
            continue;
        }
        ZBFB::deleteRequest(id, [isDuplicate](const FBResult& answer) {
            if (isDuplicate && !answer.isDone()) Errors::warn("DELETE REQUEST ERROR!");
        });
    }
    if (!kept.empty()) store(kInboundRequests, std::move(kept));
}

void announceLoggedIn(bool isLoggedIn) {
    Phases phases = state->config.notificationsPrefix;
    phases.emplace_back("loggedIn");
    ZBNotification::announceFor(kFacebookService, phases, isLoggedIn, "loggedIn");
}

// Removes saved entries of pictures whose files are missing. The system may delete files in the temporary
// folder while the game isn't running.
void removeLostPictures(const std::string& file) {
    Json saved = ZBTableToFile::readMap(file);
    const auto pictures = saved.find(kPictures);
    if (pictures == saved.end() || !pictures->is_object()) return;
    const auto isLost = [](const auto& entry) {
        const Json& filename = fieldIn(entry.second, "filename");
        return !filename.is_string() ||
               !Files::exists(filename.get_ref<const std::string&>(), Files::Folder::kTemporary);
    };
    if (std::erase_if(pictures->get_ref<Json::object_t&>(), isLost) > 0) ZBTableToFile::write(saved, file);
}

}  // namespace

void start(ZBFBServiceConfig config) {
    if (state) return;
    removeLostPictures(config.filename);
    state.emplace(std::move(config)).data.restoreLocalData();
}

void stop() {
    // `clearLocalData` calls listeners, which may call `stop` again.
    if (!state || std::exchange(state->isStopping, true)) return;
    // A listener may call `stop` while a change is announced, but not saved yet. So save the change now: the
    // next line clears the data in memory, but not in the file.
    state->data.savePending();
    state->data.clearLocalData();
    state.reset();
}

void connect() {
    if (state) ZBFB::login({.callback = onFacebookLogin});
}

void onFacebookLogin(const FBResult& answer) {
    if (!state || !answer.isDone()) return;
    fetchUserInfo();
    announceLoggedIn(true);
    ZBAnalytics::sendEventHit("ZB-FacebookService", "Just Connected");
}

void disconnect() {
    if (state) ZBFB::logout(onFacebookLogout);
}

void onFacebookLogout(const FBResult&) {
    if (!state) return;
    ++state->sessionNumber;
    state->data.clearLocalDataAndSave();
    if (!state) return;
    announceLoggedIn(false);
    ZBAnalytics::sendEventHit("ZB-FacebookService", "Just Disconnected");
}

void broadcastCurrentState() {
    if (state) state->data.notifyAllCurrentData();
}

void fetchUserInfo() {
    if (!state) return;
    ZBFB::getUserInfo({.callback = ifSameSession([](const FBResult& answer) {
                           if (answer.isDone() && answer.response.is_object() && !answer.response.empty())
                               store(kUserInfo, answer.response);
                       })});
}

void fetchInboundRequests(InboundRequests params) {
    if (!state) return;
    ZBFB::getReceivedRequests({.callback = ifSameSession([params](const FBResult& answer) {
                                   if (answer.isDone())
                                       handleInboundRequests(answer.response,
                                                             params.filterDuplicatedRequests);
                               })});
}

void fetchPicture(const Picture& picture) {
    if (!state) return;
    const std::string user = picture.userId.empty() ? idOf(stored(kUserInfo)) : picture.userId;
    ZBFB::getPicture({.userId = user.empty() ? "me" : user, .size = {picture.width, picture.height}},
                     ifSameSession([user, picture](const std::optional<std::string>& filename) {
                         if (!filename) return;
                         Json pictures = stored(kPictures);
                         if (!pictures.is_object()) pictures = Json::object();
                         pictures[user.empty() ? idOf(stored(kUserInfo)) : user] = FBPictureEntry{
                             .filename = *filename, .width = picture.width, .height = picture.height};
                         store(kPictures, std::move(pictures));
                     }));
}

void sendRequest(SocialPlugin::Parameters request, FBCallback callback) {
    if (!state) return;
    ZBFB::showRequestDialog({.requestParams = std::move(request), .callback = std::move(callback)});
}

void deleteRequest(const std::string& id, FBCallback callback) {
    if (!state) return;
    ZBFB::deleteRequest(id, std::move(callback));
    Json requests = stored(kInboundRequests);
    if (!requests.is_array()) requests = Json::array();
    std::erase_if(requests.get_ref<Json::array_t&>(), [&](const Json& each) { return idOf(each) == id; });
    store(kInboundRequests, std::move(requests));
}

void deleteAllInboundRequests() {
    if (!state) return;
    const Json requests = stored(kInboundRequests);
    if (!requests.is_array() || requests.empty()) return;
    for (const Json& request : requests) ZBFB::deleteRequest(idOf(request));
    store(kInboundRequests, Json::array());
}

}  // namespace ZBFBService
