#include "zblibrary/storage/ZBDameReader.h"

#include <map>
#include <stdexcept>
#include <utility>

#include "zblibrary/storage/ZBTableToFile.h"

namespace {

// The level editor writes an id as a number or as text, so 3 and "3" are the same item.
std::string idOf(const Json& record, const char* name) {
    const Json& id = fieldIn(record, name);
    if (id.is_null()) return {};
    return id.is_string() ? id.get<std::string>() : id.dump();
}

}  // namespace

DameLevel ZBDameReader::readFile(std::string_view path) {
    auto document = ZBTableToFile::read(path, Files::Folder::kResources);
    if (!document) throw std::runtime_error("ZBDameReader: can't read level " + std::string(path));
    DameLevel level;
    level.values = std::move(*document);
    for (const Json& layer : listIn(level.values, "layers")) {
        auto& items = level.layers.emplace_back();
        for (const Json& item : listIn(layer, "items"))
            items.push_back({.linkId = idOf(item, "linkId"), .values = item});
    }
    std::map<std::string, DameItem*> byId;
    for (auto& layer : level.layers)
        for (DameItem& item : layer)
            if (!item.linkId.empty()) byId[item.linkId] = &item;
    for (const Json& link : listIn(level.values, "links")) {
        const auto from = byId.find(idOf(link, "from"));
        const auto to = byId.find(idOf(link, "to"));
        if (from == byId.end() || to == byId.end()) continue;
        from->second->linksTo.push_back(to->second);
        to->second->linksFrom.push_back(from->second);
    }
    return level;
}
