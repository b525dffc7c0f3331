// Values that the maker publishes in a container on the web, opened once at the start. ZBTagsManager reads
// them where there is one.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/Json.h"
#include "zblibrary/device/ZBStore.h"

// Provided by a phone as "ZBNTagsManager"; see NativePlugin.h.
class TagsPlugin {
public:
    virtual ~TagsPlugin() = default;
    virtual bool init(const std::string& containerId) = 0;  // false when it can't be opened

    virtual std::string getTable(std::string_view key) = 0;  // as JSON
    virtual std::optional<std::string> getString(std::string_view key) = 0;
    virtual std::optional<double> getNumber(std::string_view key) = 0;
    virtual std::optional<bool> getBoolean(std::string_view key) = 0;

    virtual void pushString(std::string_view key, std::string_view value) = 0;
    virtual void pushNumber(std::string_view key, double value) = 0;
    virtual void pushBoolean(std::string_view key, bool value) = 0;
};

namespace ZBGTM {

// Without an identifier for the store there is no container.
void start(const PerStoreString& containerIds, ZBStore store);
void stop();

bool hasLoaded();

// Nothing when the container has no such value.
std::optional<Json> getTable(std::string_view key);
std::optional<std::string> getString(std::string_view key);
std::optional<double> getNumber(std::string_view key);
std::optional<bool> getBoolean(std::string_view key);

void pushString(std::string_view key, std::string_view value);
void pushNumber(std::string_view key, double value);
void pushBoolean(std::string_view key, bool value);

// The value that is made like `model`.
std::optional<Json> getOfSameType(std::string_view key, const Json& model);

}  // namespace ZBGTM
