#include "zblibrary/social/ZBGameNetwork.h"

#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/storage/ZBSettings.h"

namespace ZBGameNetwork {

namespace {

struct StoredAchievement {
    bool unlocked = false;
    bool sent = false;  // the network has accepted the achievement
    bool showBanner = true;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(StoredAchievement, unlocked, sent, showBanner)

constexpr std::string_view kSetting = "kGameNetworkAchievementsKey";

struct State {
    ZBGameNetworkConfig config;
    std::map<std::string, StoredAchievement> achievements{};
    GameNetworkPlugin* network = nullptr;
};
Service<State> state{"ZBGameNetwork"};

void save() { ZBSettings::write(kSetting, state->achievements); }

// Returns the network's id of an achievement or leaderboard; empty if there is none.
std::string nameIn(const std::map<std::string, std::string>& names, const std::string& id) {
    const auto found = names.find(id);
    return found == names.end() ? "" : found->second;
}

void reportUnlock(const std::string& id, Callback<void(bool isDone)> callback = {}) {
    const StoredAchievement& achievement = state->achievements.at(id);
    const std::string name = nameIn(state->config.achievements, id);
    if (!state->network || achievement.sent || name.empty()) return;
    state->network->unlockAchievement(name, achievement.showBanner,
                                      [id, callback = std::move(callback)](bool isDone) {
                                          if (!state) return;
                                          if (isDone) {
                                              state->achievements.at(id).sent = true;
                                              save();
                                          }
                                          callback(isDone);
                                      });
}

void reportUnsentUnlocks(bool isLoggedIn) {
    if (!state || !isLoggedIn) return;
    for (const auto& [id, achievement] : state->achievements)
        if (achievement.unlocked) reportUnlock(id);
}

}  // namespace

void start(ZBGameNetworkConfig config) {
    state.emplace(State{.config = std::move(config)});
    for (const auto& [id, name] : state->config.achievements) state->achievements[id];
    if (const Json* const achievements = ZBSettings::find(kSetting))
        for (const auto& [id, stored] : achievements->items())
            Errors::protect("reading achievement " + id,
                            [&] { state->achievements[id] = stored.get<StoredAchievement>(); });
    // Without achievements and leaderboards, the game doesn't need the login in `init`.
    const bool isUsed = !state->config.achievements.empty() || !state->config.leaderboards.empty();
    if (!isUsed || !ZBDevices::platform().ios) return;
    state->network = NativePlugin<GameNetworkPlugin>::find("gamecenter");
    if (state->network) state->network->init(reportUnsentUnlocks);
}

void stop() { state.reset(); }

void unlockAchievement(const std::string& id, bool showBanner, Callback<void(bool)> callback) {
    const auto found = state->achievements.find(id);
    if (found == state->achievements.end()) return;
    found->second.showBanner = showBanner;
    found->second.unlocked = true;
    save();
    reportUnlock(id, std::move(callback));
}

bool isAchievUnlocked(const std::string& id) {
    const auto found = state->achievements.find(id);
    return found != state->achievements.end() && found->second.unlocked;
}

const std::map<std::string, std::string>& getAchievArray() { return state->config.achievements; }

void postHighScore(const std::string& board, double score) {
    if (std::isnan(score))
        return Errors::warn("WARNING : ZBGameNetwork : trying to post nil score to Game Center");
    if (!state->config.leaderboards.contains(board))
        throw std::logic_error(
            "ERROR : ZBGameNetwork : postHighScore - No leaderboard was found with boardID " + board);
    const std::string name = nameIn(state->config.leaderboards, board);
    if (state->network && !name.empty()) state->network->postHighScore(name, score);
}

void showLeaderboard(const std::string& board) {
    if (!state->network) return;
    const std::string name = nameIn(state->config.leaderboards, board);
    state->network->showLeaderboards(name, name.empty() ? "" : "Week");
}

void showAchievements() {
    if (state->network) state->network->showAchievements();
}

}  // namespace ZBGameNetwork
