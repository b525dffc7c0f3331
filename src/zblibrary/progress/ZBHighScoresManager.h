// Saves the latest and the best scores of each category.
//
//     ZBHighScoresManager<> scores({.categories = {{"race", {.size = 5, .sort = kSortAscending}}}});
//     scores.addScoreToCategory("race", 61.4);
//     show(scores.getHighScoresForCategory("race"));
//
// A score is a number, or a struct that converts to and from Json. A struct without `operator>` needs a
// `sort`. Scores with NaN or infinity are ignored.
#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <map>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "platform/Errors.h"
#include "platform/Json.h"
#include "platform/WeakRef.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

inline constexpr std::greater<> kSortDescending;  // larger scores are better
inline constexpr std::less<> kSortAscending;

template <class Score = double>
class ZBHighScoresManager : public Referable {
public:
    using Scores = std::vector<Score>;

    struct Category {
        // Maximum number of latest scores, and also of best scores. Longer `initialScores` are shortened when
        // the first new score is added.
        size_t size = 10;
        // Returns true if the first score is better than the second.
        Callback<bool(const Score&, const Score&)> sort = defaultSort();
        Scores initialScores{};

        std::string leaderboard{};  // each new score is posted here; default: nowhere
        // Converts a score to a number for the leaderboard. Only needed if the scores are structs.
        Callback<double(const Score&)> leaderboardValue{};
    };
    struct Params {
        std::string filename{};  // file for the scores; default: they are saved in the settings
        std::string settingsKey = "kHighScoresSettingsKey";
        // You can also use categories that aren't listed here. They have the default values.
        std::map<std::string, Category, std::less<>> categories{};
        // Posts to the leaderboards, for example `ZBGameNetwork::postHighScore`. Default: nothing is posted.
        Callback<void(const std::string& leaderboard, double value)> postHighScore{};
    };
    explicit ZBHighScoresManager(Params params) : params_(std::move(params)) {
        for (const auto& [name, category] : params_.categories)
            if (!category.leaderboard.empty() && !params_.postHighScore)
                Errors::warn(
                    "ZBHighScoresManager :: WARNING :: postHighScore is missing for the leaderboard of " +
                    name);
    }

    // Returns the latest scores, newest first.
    Scores getScoresForCategory(const std::string& category) { return infoFor(category).scores; }
    // Returns the best scores, best first.
    Scores getHighScoresForCategory(const std::string& category) { return infoFor(category).highScores; }

    void addScoreToCategory(const std::string& name, const Score& score) {
        if (!canBeSaved(score))
            return Errors::warn("WARNING : ZBHighScoresManager : ignored a score with an invalid number in " +
                                name);
        const WeakRef<ZBHighScoresManager> self(this);  // the callback `sort` may destroy this object
        const Category category = configFor(name);
        Info info = infoFor(name);
        info.scores.insert(info.scores.begin(), score);
        info.highScores.push_back(score);
        sort(info.highScores, category);
        for (Scores* scores : {&info.scores, &info.highScores})
            if (scores->size() > category.size) scores->resize(category.size);
        if (!self) return;
        save(name, info);
        post(category, score);
    }

private:
    struct Info {
        Scores scores;
        Scores highScores;
    };

    static Callback<bool(const Score&, const Score&)> defaultSort() {
        if constexpr (requires(const Score& score) { score > score; }) return kSortDescending;
        return {};
    }
    static void sort(Scores& scores, const Category& category) {
        if (!category.sort)
            throw std::logic_error("ERROR : ZBHighScoresManager : sortScore - `sort` is missing");
        std::ranges::stable_sort(scores, category.sort);
    }

    Category configFor(const std::string& name) const {
        const auto found = params_.categories.find(name);
        return found == params_.categories.end() ? Category{} : found->second;
    }

    // Returns false for scores with NaN or infinity, because JSON files can't contain these values.
    static bool canBeSaved(const Score& score) {
        try {
            (void)parseJson(toText(Json(score))).value().template get<Score>();
            return true;
        } catch (const Json::exception&) {
            return false;
        }
    }

    // Reports and skips damaged scores, so that the others aren't lost.
    static Scores readScores(const Json& stored) {
        Scores scores;
        for (const Json& score : stored)
            Errors::protect("reading a score", [&] { scores.push_back(score.template get<Score>()); });
        return scores;
    }

    // Returns the saved scores. If they are missing or damaged, saves and returns the initial ones.
    Info infoFor(const std::string& name) {
        const Json store = read();
        Info info;
        const bool isStored =
            store.contains(name) && Errors::protect("reading the scores of " + name, [&] {
                info = {readScores(store.at(name).at("scores")), readScores(store.at(name).at("highScores"))};
            });
        if (isStored) return info;
        const WeakRef<ZBHighScoresManager> self(this);
        const Category category = configFor(name);
        std::ranges::copy_if(category.initialScores, std::back_inserter(info.scores), canBeSaved);
        info.highScores = info.scores;
        sort(info.highScores, category);
        if (self) save(name, info);
        return info;
    }

    Json read() const {
        if (!params_.filename.empty()) return ZBTableToFile::readMap(params_.filename);
        const Json* stored = ZBSettings::find(params_.settingsKey);
        return stored && stored->is_object() ? *stored : Json::object();
    }

    void save(const std::string& name, const Info& info) const {
        Json store = read();
        store[name] = {{"scores", info.scores}, {"highScores", info.highScores}};
        if (params_.filename.empty())
            ZBSettings::write(params_.settingsKey, std::move(store));
        else
            ZBTableToFile::write(store, params_.filename);
    }

    void post(const Category& category, const Score& score) const {
        if (category.leaderboard.empty()) return;
        if (category.leaderboardValue)
            params_.postHighScore(category.leaderboard, category.leaderboardValue(score));
        else if constexpr (std::is_arithmetic_v<Score>)
            params_.postHighScore(category.leaderboard, static_cast<double>(score));
    }

    Params params_;
};
