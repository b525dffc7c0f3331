#include <fmt/format.h>
#include <gtest/gtest.h>

#include <limits>

#include "support/StorageTest.h"
#include "zblibrary/progress/ZBHighScoresManager.h"

namespace {

struct HighScores : StorageTest {
    using Scores = std::vector<double>;
};

struct CaveRun {
    double time = 0;
    std::string by;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(CaveRun, time, by)
bool isFaster(const CaveRun& a, const CaveRun& b) { return a.time < b.time; }

}  // namespace

TEST_F(HighScores, KeepTheLatestAndTheBest) {
    const ZBHighScoresManager<>::Params params{
        .categories = {{"dig", {.size = 3, .initialScores = {10, 30}}}, {"race", {.sort = kSortAscending}}}};
    ZBHighScoresManager scores(params);
    EXPECT_EQ(scores.getHighScoresForCategory("dig"), (Scores{30, 10}));
    for (const double score : {20, 5, 40}) {
        scores.addScoreToCategory("dig", score);
        scores.addScoreToCategory("race", score);
    }
    restart();
    ZBHighScoresManager later(params);
    EXPECT_EQ(later.getScoresForCategory("dig"), (Scores{40, 5, 20}));
    EXPECT_EQ(later.getHighScoresForCategory("dig"), (Scores{40, 30, 20}));
    EXPECT_EQ(later.getHighScoresForCategory("race"), (Scores{5, 20, 40}));
}

TEST_F(HighScores, PostStructsToALeaderboard) {
    std::string posted;
    ZBHighScoresManager<CaveRun> runs(
        {.filename = "runs.json",
         .categories = {{"cave",
                         {.sort = isFaster, .leaderboard = "fastest", .leaderboardValue = &CaveRun::time}},
                        {"lake",
                         {.sort = isFaster, .leaderboard = "unknown", .leaderboardValue = &CaveRun::time}}},
         .postHighScore = [&](const std::string& board, double value) {
             if (board == "unknown") throw std::runtime_error("no such board");
             posted += fmt::format("{} {} ", board, value);
         }});
    EXPECT_TRUE(runs.getScoresForCategory("cave").empty());
    EXPECT_TRUE(ZBTableToFile::readMap("runs.json").contains("cave"));
    runs.addScoreToCategory("cave", {61.5, "Diru"});
    runs.addScoreToCategory("cave", {59, "Deze"});
    EXPECT_THROW(runs.addScoreToCategory("elsewhere", {1, "Roveze"}), std::logic_error)
        << "`sort` is missing";
    EXPECT_EQ(runs.getHighScoresForCategory("cave").front().by, "Deze");
    EXPECT_EQ(posted, "fastest 61.5 fastest 59 ");
    runs.addScoreToCategory("lake", {7, "Diru"});  // saved although posting fails
    EXPECT_EQ(runs.getScoresForCategory("lake").size(), 1);
}

TEST_F(HighScores, IgnoreInvalidNumbers) {
    constexpr double kInfinity = std::numeric_limits<double>::infinity();
    const ZBHighScoresManager<>::Params params{
        .filename = "laps.json",
        .categories = {{"lap", {.sort = kSortAscending, .initialScores = {kInfinity}}}}};
    // "lap" contains damaged scores, and the whole category "race" is damaged.
    const Json laps{63, nullptr};
    ZBTableToFile::write({{"lap", {{"scores", laps}, {"highScores", laps}}}, {"race", 7}}, "laps.json");
    for (const double lap : {61.4, std::numeric_limits<double>::quiet_NaN(), kInfinity, 59.2}) {
        for (const char* category : {"lap", "race", "new lap"})
            ZBHighScoresManager(params).addScoreToCategory(category, lap);
        restart();
    }
    EXPECT_EQ(ZBHighScoresManager(params).getHighScoresForCategory("lap"), (Scores{59.2, 61.4, 63}));
    EXPECT_EQ(ZBHighScoresManager(params).getHighScoresForCategory("race"), (Scores{61.4, 59.2}));
}
