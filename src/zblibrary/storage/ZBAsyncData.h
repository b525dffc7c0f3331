// Keyed data in memory and, when told to, in a file, that announces every change: displays listen instead of
// asking again and again.
//
// `Value` is Json, a number, a text or a record that converts to and from it. A removed key is announced with
// a default Value. A listener may destroy the whole object; what was to be saved is, and nothing more is
// announced.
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
        const Notification<Value, std::string>& notification;  // told with the value and its key
        std::string filename{kFileName};
        // Keys that are announced before they were ever written, each with its phases, or {} for the key.
        std::map<std::string, Phases> dataNotifications{};
        Phases notificationsPrefix{};  // before those phases
        bool shouldNotifyNils = true;  // whether removed keys are announced
        bool staticFields = false;     // whether only the keys in `dataNotifications` are ever announced
    };

    // Starts empty; see `restoreLocalData`.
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
        // Kept until it is announced: the key may be the one that stood here.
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
    void savePending() {  // at once, for a listener who can't wait until all have heard of a change
        if (std::exchange(isSavePending_, false)) overwriteSavedData();
    }
    void hibernateData() {  // keeps it in the file alone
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

    // Announces every known key as removed and then, once all are there, every saved one.
    void restoreLocalData() {
        const WeakRef<ZBAsyncData> self(this);
        savePending();
        Data saved = peekDataFile(params_.filename);
        clearMemoryOnly();
        if (!self) return;
        saved.merge(data_);  // a listener may have written what every player begins with
        data_ = saved;
        savePending();
        for (const auto& [key, value] : saved)
            if (self) sendDataNotification(key);
    }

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
        // A copy, since a listener may replace or remove it.
        const Value value = found == data_.end() ? Value{} : found->second;
        // A display that fails must keep neither this value from being saved nor the next from being told.
        ZBNotification::announceFor(params_.notification, phases, value, std::string(key));
    }

    // What the file holds, without any object.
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
        if (!self || !isSavePending_) return;  // a listener may have put all of it away into the file
        isSavePending_ = isWithinAnother;      // which has yet to save what later listeners write
        overwriteSavedData();
    }
    // The file holds what is gone here. A listener who answers that with a default must not save over it: the
    // save waits until the rest is back.
    void clearMemoryOnly() {
        const WeakRef<ZBAsyncData> self(this);
        const bool wasOnlyInFile = std::exchange(isOnlyInFile_, true);
        clearLocalData();
        if (self) isOnlyInFile_ = wasOnlyInFile;
    }

    // A structured value may have been changed in place by whoever writes it, so it always counts as new.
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
