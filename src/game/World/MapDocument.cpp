#include "game/World/MapDocument.h"

#include <fmt/format.h>

#include <stdexcept>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "zblibrary/stores/ZBTableToFile.h"

Json readResource(const std::string& path) {
    if (auto document = ZBTableToFile::read(path, Files::Folder::kResources)) return std::move(*document);
    throw std::runtime_error("there is no " + path);
}

Json propertiesOf(const Json& node) {
    const Json& properties = node.at("properties");
    if (!properties.is_array()) return properties;
    Json byName = Json::object();
    for (const Json& entry : properties) byName[entry.at("name").get<std::string>()] = entry.at("value");
    return byName;
}

void restoreSave(const std::string& fileName, const std::function<void(const Json& save)>& restore) {
    for (const std::string& state : {fileName, fileName + "-saved"}) {
        const Json save = ZBTableToFile::readMap(state);
        if (save.empty()) return;
        try {
            return restore(save);
        } catch (const std::exception& error) {
            Errors::report(fmt::format("{}: {}", state, error.what()));
            Files::moveAside(state, Files::Folder::kDocuments);
        }
    }
}
