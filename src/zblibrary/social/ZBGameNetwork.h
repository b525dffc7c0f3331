// Achievements and high scores on the phone's game network. What is unlocked where there is none, or while it
// can't be reached, is reported by a later start.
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

// Provided by a phone as "gamecenter"; see NativePlugin.h.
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

// What the game calls its achievements and boards, and how the network does.
struct ZBGameNetworkConfig {
    std::map<std::string, std::string> achievements{};
    std::map<std::string, std::string> leaderboards{};
};

namespace ZBGameNetwork {

void start(ZBGameNetworkConfig config);
void stop();

// The callback hears what the network answers, if it is asked.
void unlockAchievement(const std::string& id, bool showBanner = true,
                       Callback<void(bool isDone)> callback = {});
bool isAchievUnlocked(const std::string& id);
const std::map<std::string, std::string>& getAchievArray();

// A board that isn't configured is a programming error.
void postHighScore(const std::string& board, double score);

void showLeaderboard(const std::string& board = {});  // left out: all of them
void showAchievements();

}  // namespace ZBGameNetwork
