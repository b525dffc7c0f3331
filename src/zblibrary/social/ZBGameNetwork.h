// Achievements and high scores on the device's game network, which only iOS has. If reporting an unlocked
// achievement fails, it is reported again when the game is started the next time.
//
//     ZBLibrary::start({.gameNetwork = {.achievements = {{"mole", "com.game.mole"}}}});
//     ZBHighScoresManager<> scores({.postHighScore = ZBGameNetwork::postHighScore});
//     ZBAchievementsReporter reporter(
//         {.unlockAchievement = [](auto& id, bool banner) { ZBGameNetwork::unlockAchievement(id, banner); },
//          .completeAchievement = ZBFB::completeAchievement});
#pragma once

#include <map>
#include <string>

#include "platform/Callback.h"

// Native plug-in "gamecenter"; see NativePlugin.h.
class GameNetworkPlugin {
public:
    virtual ~GameNetworkPlugin() = default;
    virtual void init(Callback<void(bool isLoggedIn)> onReady) = 0;
    virtual void unlockAchievement(const std::string& gamecenterID, bool showBanner,
                                   Callback<void(bool isDone)> onAnswer) = 0;
    virtual void postHighScore(const std::string& gamecenterID, double score) = 0;
    virtual void showAchievements() = 0;
    virtual void showLeaderboards(const std::string& gamecenterID, const std::string& timeScope) = 0;
};

// Maps the game's ids of achievements and leaderboards to the ids on the network.
struct ZBGameNetworkConfig {
    std::map<std::string, std::string> achievements{};
    std::map<std::string, std::string> leaderboards{};
};

namespace ZBGameNetwork {

void start(ZBGameNetworkConfig config);
void stop();

// `callback` receives the result from the network. It isn't called if nothing is sent, for example because
// the network already has the achievement.
void unlockAchievement(const std::string& id, bool showBanner = true,
                       Callback<void(bool isDone)> callback = {});
bool isAchievUnlocked(const std::string& id);
const std::map<std::string, std::string>& getAchievArray();

// Throws std::logic_error if the leaderboard isn't configured.
void postHighScore(const std::string& board, double score);

void showLeaderboard(const std::string& board = {});  // default: all leaderboards
void showAchievements();

}  // namespace ZBGameNetwork
