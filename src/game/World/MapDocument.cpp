#include "game/World/MapDocument.h"

#include <fmt/format.h>

#include <stdexcept>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "zblibrary/storage/ZBTableToFile.h"

Json readResource(const std::string& path) {
    if (auto document = ZBTableToFile::read(path, Files::Folder::kResources)) return std::move(*document);
    throw std::runtime_error("missing or unreadable resource: " + path);
}

Json propertiesOf(const Json& node) {
    const Json& properties = node.at("properties");
    if (!properties.is_array()) return properties;
    Json byName = Json::object();
    for (const Json& entry : properties) byName[entry.at("name").get<std::string>()] = entry.at("value");
    return byName;
}

Matrix<int> layerCodes(const Json& layer) {
    const auto columns = layer.at("width").get<size_t>();
    const auto rows = layer.at("height").get<size_t>();
    const Json& codes = layer.at("data");
    if (codes.size() != columns * rows) throw std::runtime_error("a map layer has the wrong number of cells");
    Matrix<int> cells(rows, std::vector<int>(columns));
    // The map editor writes kHouseCode (-1) as the unsigned number 4294967295. The cast restores -1.
    for (size_t i = 0; i < codes.size(); ++i)
        cells[i / columns][i % columns] = static_cast<int>(codes[i].get<std::int64_t>());
    return cells;
}

void restoreSave(const std::string& fileName, const std::function<void(const Json& save)>& restore) {
    bool isDamaged = false;
    for (const std::string& candidate : {fileName, fileName + "-saved"}) {
        const Json save = ZBTableToFile::readMap(candidate);
        if (save.empty()) break;
        try {
            return restore(save);
        } catch (const std::exception& error) {
            Errors::report(fmt::format("{}: {}", candidate, error.what()));
            Files::moveAside(candidate, Files::Folder::kDocuments);
            isDamaged = true;
        }
    }
    if (isDamaged) ZBTableToFile::showDamageDialog();
}
