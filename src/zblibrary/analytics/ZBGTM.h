// Reads a container: a set of values that the game's maker can change on the web, without a new build.
// ZBTagsManager uses these values instead of its defaults, if the container can be opened.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/Json.h"
#include "zblibrary/device/ZBStore.h"

// Native plug-in "ZBNTagsManager", which opens and reads the container; see NativePlugin.h.
class TagsPlugin {
public:
    virtual ~TagsPlugin() = default;
    virtual bool init(const std::string& containerId) = 0;  // returns false if the container can't be opened

    virtual std::string getTable(std::string_view key) = 0;  // JSON text
    virtual std::optional<std::string> getString(std::string_view key) = 0;
    virtual std::optional<double> getNumber(std::string_view key) = 0;
    virtual std::optional<bool> getBoolean(std::string_view key) = 0;

    virtual void pushString(std::string_view key, std::string_view value) = 0;
    virtual void pushNumber(std::string_view key, double value) = 0;
    virtual void pushBoolean(std::string_view key, bool value) = 0;
};

namespace ZBGTM {

// Opens the container of this store. Does nothing if there is no id, or for Microsoft's store.
void start(const PerStoreString& containerIds, ZBStore store);
void stop();

bool hasLoaded();

// These functions return nullopt if no value of this type is published for the key.
std::optional<Json> getTable(std::string_view key);
std::optional<std::string> getString(std::string_view key);
std::optional<double> getNumber(std::string_view key);
std::optional<bool> getBoolean(std::string_view key);

void pushString(std::string_view key, std::string_view value);
void pushNumber(std::string_view key, double value);
void pushBoolean(std::string_view key, bool value);

// Calls one of the functions above, depending on the type of `model`: for a number, calls `getNumber`.
std::optional<Json> getOfSameType(std::string_view key, const Json& model);

}  // namespace ZBGTM
