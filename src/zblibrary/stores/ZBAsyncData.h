// Keyed data in memory and, when told to, in a file, that announces every change: displays listen instead of
// asking again and again.
//
// `Value` is Json or a record that converts to and from it. A removed key is announced with a default Value.
#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/Errors.h"
#include "platform/Json.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/stores/ZBTableToFile.h"

template <class Value>
class ZBAsyncData {
public:
    using Data = std::map<std::string, Value, std::less<>>;

    struct Params {
        const Notification<Value, std::string>& notification;  // told with the value and its key
        std::string filename = "zbasyncdata.json";
        std::set<std::string> keys{};  // announced with the others before they were ever written
        bool shouldNotifyNils = true;  // whether removed keys are announced
    };

    // Starts empty; see `restoreLocalData`.
    explicit ZBAsyncData(Params params) : params_(std::move(params)) {}

    const Data& localData() const { return data_; }

    void writeLocalData(const std::string& key, Value value) {
        if (const auto found = data_.find(key); found != data_.end() && isSame(found->second, value)) return;
        data_.insert_or_assign(key, std::move(value));
        sendDataNotification(key);
    }
    void removeLocalData(const std::string& key) {
        if (data_.erase(key) > 0) sendDataNotification(key);
    }
    void clearLocalData() {
        data_.clear();
        notifyAllCurrentData();
    }

    void overwriteSavedData(Files::Durability durability = Files::Durability::kProcess) const {
        ZBTableToFile::write(Json(data_), params_.filename, durability);
    }

    // Announces every known key as removed and then, once all are there, every saved one.
    void restoreLocalData() {
        Data saved = peekDataFile(params_.filename);
        clearLocalData();
        data_ = saved;
        for (const auto& [key, value] : saved) sendDataNotification(key);
    }

    void notifyAllCurrentData() {
        for (const std::string& key : std::set<std::string>(params_.keys)) sendDataNotification(key);
    }

    // What the file holds, without any object.
    static Data peekDataFile(std::string_view filename) {
        Data data;
        const Json saved = ZBTableToFile::readMap(filename);
        for (const auto& [key, value] : saved.items())
            Errors::protect([&] { data.emplace(key, value.template get<Value>()); });
        return data;
    }

private:
    // A structured value may have been changed in place by whoever writes it, so it always counts as new.
    static bool isSame(const Value& a, const Value& b) {
        if constexpr (std::is_same_v<Value, Json>) return a.is_primitive() && a == b;
        return false;
    }

    void sendDataNotification(const std::string& key) {
        params_.keys.insert(key);
        const auto found = data_.find(key);
        if (found == data_.end() && !params_.shouldNotifyNils) return;
        // A copy, since a listener may replace or remove it.
        const Value value = found == data_.end() ? Value{} : found->second;
        ZBNotification::notify(params_.notification, value, std::string(key));
    }

    Params params_;
    Data data_;
};
