// An ordered list of levels, with the current level, the locks, and the player's saved data for each level.
//
//     struct Track { std::string name; bool locked = true; double length = 0; };
//     struct Best { double time = 0; };
//     NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Best, time)
//
//     ZBGameLevelsManager<Track, Best> tracks({.levels = {{"Meadow", false, 120}, {"Hills", true, 200}}});
//     tracks.getLevel()->savedInfos.time = 61.4;
//     tracks.goToNextLevel(true);  // true: unlocks the next level if it is locked
//
// `Level` is a struct with the fixed data of a level. It needs the members `name` and `locked`: whether the
// level is locked at first. It may also have `savedInfos`, the initial data of the player.
// `SavedInfos` is a struct with the player's data, and must convert to and from Json. It can be changed in
// place at any time, and is saved with the settings. Indexes count from 1.
//
// Create only one manager for each key. If you don't keep it as long as the game runs, call
// `ZBSettings::save` before you destroy it: otherwise, the latest changes of SavedInfos are lost.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/Errors.h"
#include "zblibrary/storage/ZBSettings.h"

template <class Level, class SavedInfos>
class ZBGameLevelsManager {
    static_assert(std::is_constructible_v<Json, SavedInfos>,
                  "SavedInfos needs NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT");

public:
    struct Entry {
        int index = 0;
        const Level* level = nullptr;
        bool locked = false;
        SavedInfos savedInfos{};
    };
    struct Params {
        std::string key = "ZBGameLevelsManager";  // name of the setting with the saved data
        int initialLevel = 1;
        std::vector<Level> levels{};
    };

    explicit ZBGameLevelsManager(Params params) : params_(std::move(params)) {
        if (!Json(SavedInfos{}).is_object())
            throw std::logic_error("ERROR : ZBGameLevelsManager : new - SavedInfos must be a struct");
        resetEntries();
        if (const Json* saved = ZBSettings::find(params_.key)) restore(*saved);
        ZBSettings::save();
    }
    ZBGameLevelsManager(const ZBGameLevelsManager&) = delete;
    ZBGameLevelsManager& operator=(const ZBGameLevelsManager&) = delete;

    // These functions return null if the level isn't in the list.
    Entry* getLevel() { return getLevelForIndex(currentLevel_); }
    Entry* getLevelForIndex(int index) {
        const bool exists = index >= 1 && index <= static_cast<int>(entries_.size());
        return exists ? &entries_[index - 1] : nullptr;
    }
    Entry* getLevelForName(std::string_view name) {
        const auto found =
            std::ranges::find_if(entries_, [&](const Entry& entry) { return entry.level->name == name; });
        return found == entries_.end() ? nullptr : &*found;
    }

    // Also works for locked levels.
    void setLevel(int index) {
        currentLevel_ = index;
        ZBSettings::save();
    }
    void setLevel(std::string_view name) {
        const Entry* entry = getLevelForName(name);
        if (!entry)
            throw std::logic_error("ERROR : ZBGameLevelsManager : setLevel - unknown level " +
                                   std::string(name));
        setLevel(entry->index);
    }
    void setLevelLocked(Entry& entry, bool locked) {
        entry.locked = locked;
        ZBSettings::save();
    }

    // Return false if there is no such level, or if it is locked and `unlock` is false.
    bool goToNextLevel(bool unlock = false) { return goTo(currentLevel_ + 1, unlock); }
    bool goToPreviousLevel(bool unlock = false) { return goTo(currentLevel_ - 1, unlock); }

    // Deletes the saved data of all levels, even of levels that this build doesn't have.
    void reset() {
        resetEntries();
        unknownLevels_ = Json::array();
        ZBSettings::save();
    }

private:
    bool goTo(int index, bool unlock) {
        Entry* entry = getLevelForIndex(index);
        if (!entry || (entry->locked && !unlock)) return false;
        entry->locked = false;
        setLevel(index);
        return true;
    }

    // Overwrites the entries in place, so that pointers to them stay valid.
    void resetEntries() {
        currentLevel_ = params_.initialLevel;
        entries_.resize(params_.levels.size());
        for (size_t i = 0; i < entries_.size(); ++i) {
            const Level& level = params_.levels[i];
            entries_[i] = {static_cast<int>(i) + 1, &level, level.locked};
            if constexpr (requires { level.savedInfos; }) entries_[i].savedInfos = level.savedInfos;
        }
    }

    // If a saved value is damaged, its initial value is kept.
    void restore(const Json& saved) {
        Errors::protect([&] { currentLevel_ = saved.at("currentLevel").template get<int>(); });
        Errors::protect([&] {
            const Json& levels = saved.at("levels");
            for (size_t index = 0; index < levels.size(); ++index)
                if (index < entries_.size())
                    restore(entries_[index], levels.at(index));
                else
                    unknownLevels_.push_back(levels.at(index));
        });
    }
    static void restore(Entry& entry, const Json& level) {
        Errors::protect([&] { entry.locked = level.value("locked", entry.locked); });
        for (const auto& [name, value] : level.items())
            Errors::protect([&] {
                Json infos = entry.savedInfos;
                infos[name] = value;
                entry.savedInfos = infos.template get<SavedInfos>();
            });
    }

    // Called before each save of the settings, because the game may have changed `savedInfos` in place.
    void write() {
        Json levels = Json::array();
        for (const Entry& entry : entries_) {
            levels.push_back(entry.savedInfos);
            levels.back()["locked"] = entry.locked;
        }
        for (const Json& level : unknownLevels_) levels.push_back(level);
        ZBSettings::write(params_.key, {{"currentLevel", currentLevel_}, {"levels", levels}}, Saving::kLater);
    }

    Params params_;
    int currentLevel_ = 1;
    std::vector<Entry> entries_;
    Json unknownLevels_ = Json::array();  // saved data of levels that this build doesn't have
    Subscription saving_ = ZBSettings::onSaving([this] { write(); });
};
