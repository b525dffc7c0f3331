// A map that sends a notification for each change, so that screens don't need to poll. It is saved to a file
// only on request.
//
// `Value` is Json, a number, a string, or a struct that converts to and from Json. Removed keys are announced
// with a default `Value`, unless `shouldNotifyNils` is false.
//
// A listener may destroy the map. Then no other keys are announced.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/Errors.h"
#include "platform/Json.h"
#include "platform/WeakRef.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/storage/ZBTableToFile.h"

template <class Value>
class ZBAsyncData : public Referable {
public:
    using Data = std::map<std::string, Value, std::less<>>;

    static constexpr std::string_view kFileName = "zbasyncdata.json";

    struct Params {
        const Notification<Value, std::string>& notification;  // sent with a value and its key
        std::string filename{kFileName};
        // The topic of each key's notifications, from general to specific. A listener of {"tools"} also
        // receives {"tools", "pick"}; see `ZBNotification::listenFor`. Default: the key itself.
        std::map<std::string, Phases> dataNotifications{};
        Phases notificationsPrefix{};  // added in front of the topic of each notification
        bool shouldNotifyNils = true;  // also announces keys without a value, such as removed ones
        bool staticFields = false;     // if true, only keys in `dataNotifications` are announced
    };

    // Starts empty. Call `restoreLocalData` to load the file.
    explicit ZBAsyncData(Params params) : params_(std::move(params)) {}
    ~ZBAsyncData() override {
        Errors::protect([this] { savePending(); });
    }

    const Data& localData() const { return data_; }

    void writeLocalData(const std::string& key, Value value) {
        if constexpr (std::is_same_v<Value, Json>)
            if (value.is_null()) return removeLocalData(key);
        if (const auto found = data_.find(key); found != data_.end() && isSame(found->second, value)) return;
        data_.insert_or_assign(key, std::move(value));
        sendDataNotification(key);
    }
    void removeLocalData(const std::string& key) {
        // `key` may be a reference to the key in the map. `extract` keeps it alive for the notification.
        if (const auto removed = data_.extract(key)) sendDataNotification(removed.key());
    }
    void clearLocalData() {
        data_.clear();
        notifyAllCurrentData();
    }
    void writeLocalDataAndSave(const std::string& key, Value value) {
        saveAfter([&] { writeLocalData(key, std::move(value)); });
    }
    void clearLocalDataAndSave() {
        saveAfter([this] { clearLocalData(); });
    }
    // The `...AndSave` functions first call the listeners and then save. A listener can call this function to
    // save the change earlier.
    void savePending() {
        if (std::exchange(isSavePending_, false)) overwriteSavedData();
    }
    void hibernateData() {
        const WeakRef<ZBAsyncData> self(this);
        overwriteSavedData(Files::Durability::kFsync);
        clearMemoryOnly();
        if (self) isSavePending_ = false;
    }

    void overwriteSavedData(Files::Durability durability = Files::Durability::kStartSync) {
        if (isOnlyInFile_)
            isSavePending_ = true;
        else
            ZBTableToFile::write(Json(data_), params_.filename, durability);
    }

    // Replaces the data in memory with the saved data. If `shouldNotifyNils` is set, listeners are first
    // notified that all known keys are removed. When all loaded values are in memory, listeners are notified
    // of each value.
    void restoreLocalData() {
        const WeakRef<ZBAsyncData> self(this);
        savePending();
        Data saved = peekDataFile(params_.filename);
        clearMemoryOnly();
        if (!self) return;
        saved.merge(data_);  // keeps new keys that listeners have written while the map was empty
        data_ = saved;
        savePending();
        for (const auto& [key, value] : saved)
            if (self) sendDataNotification(key);
    }

    // Announces all keys, or with `staticFields` only those in `dataNotifications`. If `shouldNotifyNils` is
    // set, also announces keys without a value, such as removed ones.
    void notifyAllCurrentData() {
        const WeakRef<ZBAsyncData> self(this);
        for (const auto& [key, phases] : std::map(params_.dataNotifications))
            if (self) sendDataNotification(key);
    }

    void sendDataNotification(const std::string& key) {
        if (!params_.staticFields) params_.dataNotifications.try_emplace(key);
        const auto notification = params_.dataNotifications.find(key);
        const auto found = data_.find(key);
        if (notification == params_.dataNotifications.end()) return;
        if (found == data_.end() && !params_.shouldNotifyNils) return;
        Phases phases = params_.notificationsPrefix;
        const Phases& own = notification->second;
        phases.insert(phases.end(), own.begin(), own.end());
        if (own.empty()) phases.push_back(key);
        // A copy, because a listener may replace or remove the value.
        const Value value = found == data_.end() ? Value{} : found->second;
        // If a listener throws, `announceFor` only reports the error. So the value is still saved, and the
        // next values are announced.
        ZBNotification::announceFor(params_.notification, phases, value, std::string(key));
    }

    // Reads saved data without creating a ZBAsyncData object. Reports and skips values that can't be read.
    static Data peekDataFile(std::string_view filename = kFileName) {
        Data data;
        const Json saved = ZBTableToFile::readMap(filename);
        for (const auto& [key, value] : saved.items())
            Errors::protect(filename, [&] { data.emplace(key, value.template get<Value>()); });
        return data;
    }
    static std::optional<Value> peekDataFile(std::string_view filename, std::string_view key) {
        const Data data = peekDataFile(filename);
        const auto found = data.find(key);
        return found == data.end() ? std::nullopt : std::optional(found->second);
    }

private:
    template <class Change>
    void saveAfter(Change&& change) {
        const WeakRef<ZBAsyncData> self(this);
        const bool isWithinAnother = std::exchange(isSavePending_, true);
        change();
        // A listener may have destroyed this object, whose destructor saves the data. Or it may have called
        // `savePending` or `hibernateData`. After `hibernateData`, the map is empty and must not be saved.
        if (!self || !isSavePending_) return;
        // If a listener made this call during another `saveAfter`, the other `saveAfter` must save, too.
        isSavePending_ = isWithinAnother;
        overwriteSavedData();
    }
    // Removes the data from memory, but not from the file. Listeners may respond by saving default values,
    // which would overwrite the file. So `overwriteSavedData` doesn't write during this call.
    void clearMemoryOnly() {
        const WeakRef<ZBAsyncData> self(this);
        const bool wasOnlyInFile = std::exchange(isOnlyInFile_, true);
        clearLocalData();
        if (self) isOnlyInFile_ = wasOnlyInFile;
    }

    // Arrays, objects and structs always count as changed: writing an equal value announces it again.
    static bool isSame(const Value& a, const Value& b) {
        if constexpr (std::is_same_v<Value, Json>) return a.is_primitive() && a == b;
        if constexpr (std::is_arithmetic_v<Value> || std::is_same_v<Value, std::string>) return a == b;
        return false;
    }

    Params params_;
    Data data_;
    bool isSavePending_ = false;
    bool isOnlyInFile_ = false;
};
