#include "game/World/GridConfiguration.h"

#include <fmt/format.h>

#include <array>
#include <stdexcept>

#include "game/Configs/BlocksConfig.h"
#include "game/Configs/ChestRewardConfig.h"
#include "game/World/MapDocument.h"
#include "platform/Errors.h"
#include "zblibrary/core/ZBUtil.h"

namespace {

using enum CollectionObject::Type;
constexpr std::array<std::string_view, 3> kObjectTypes{"relic", "blueprint", "chest"};

constexpr double kMapPixelsPerUnit = 4;

CollectionObject::Type objectType(const std::string& name) {
    for (size_t i = 0; i < kObjectTypes.size(); ++i)
        if (kObjectTypes[i] == name) return static_cast<CollectionObject::Type>(i);
    throw std::runtime_error("unknown type of hidden object: " + name);
}

bool isKnown(BlockType type) {
    return type == kBlock2TypeEmpty || type == kBlock2TypeEmptyOutside || blockInfo(type);
}

BlockType savedBlockType(const Json& code) {
    const auto type = code.get<BlockType>();
    if (!isKnown(type))
        throw std::runtime_error(fmt::format("unknown block type: {}", static_cast<int>(type)));
    return type;
}

// Returns true if the object has a valid content and is in a block. In a save file, this must be true for all
// objects, because objects that the player has found aren't saved.
bool canBeFound(const CollectionObject& object, const GridConfiguration& site) {
    const bool hasKnownContent = object.type == kChest ? chestReward(object.contentName) != nullptr
                                                       : toNumber(object.contentName).has_value();
    return hasKnownContent && isWithin(site.blockStates, object.coord) &&
           blockInfo(at(site.blockStates, object.coord).blockType);
}

void readBlocks(const Json& layer, GridConfiguration& site, std::optional<CellCoord>& entrance) {
    const Matrix<int> codes = layerCodes(layer);
    site.blockStates.assign(codes.size(), std::vector<ExplorationBlockState>(codes.at(0).size()));
    forEachCell(site.columns(), site.rows(), [&](CellCoord coord) {
        BlockType& type = at(site.blockStates, coord).blockType;
        type = static_cast<BlockType>(at(codes, coord));
        if (!isKnown(type)) {
            Errors::warn(fmt::format("{}: unknown block type {}, so its cells stay empty", site.digSiteName,
                                     static_cast<int>(type)));
            type = kBlock2TypeEmptyOutside;
        }
        if (type == kBlock2TypeEntrance) entrance = coord;
    });
}

void readObjects(const Json& layer, GridConfiguration& site) {
    for (const Json& object : layer.at("objects")) {
        const auto cellIndex = [&](const char* axis, const char* size) {
            return static_cast<int>(object.at(axis).get<double>() / object.at(size).get<double>()) + 1;
        };
        const CollectionObject::Type type = objectType(object.at("type"));
        site.collectionObjects.push_back(
            {type, {cellIndex("x", "width"), cellIndex("y", "height")}, propertiesOf(object).at("content")});
        site.specialCollectibles.totalRelics += type == kRelic;
        site.specialCollectibles.totalBluePrints += type == kBlueprint;
    }
}

}  // namespace

GridConfiguration configurationFromMap(const Json& map) {
    GridConfiguration site;
    const Json properties = propertiesOf(map);
    site.digSiteType = properties.value("type", "");
    site.digSiteName = properties.value("name", "");
    for (const Json& line : properties.value("dialogue", Json::array()))
        site.dialogue.push_back({line.at("char"), line.at("dialogue")});
    site.blockSize = {map.value("tilewidth", 0) / kMapPixelsPerUnit,
                      map.value("tileheight", 0) / kMapPixelsPerUnit};

    std::optional<CellCoord> entrance;
    for (const Json& layer : map.value("layers", Json::array())) {
        if (layer.at("name") == "blocks") readBlocks(layer, site, entrance);
        if (layer.at("name") == "blockContents") readObjects(layer, site);
    }
    // The screen first shows the entrance, unless the map sets another column or row.
    const auto startAlong = [&](const char* axis, int atEntrance) {
        return properties.contains(axis) ? std::stoi(properties[axis].get<std::string>()) : atEntrance;
    };
    const CellCoord entranceCell = entrance.value_or(CellCoord{});
    const CellCoord start{startAlong("startCol", entranceCell.col), startAlong("startRow", entranceCell.row)};
    if (start.col > 0 && start.row > 0) site.focusCell = start;
    return site;
}

void applySaveData(const Json& save, GridConfiguration& site) {
    GridConfiguration saved = site;
    const Json &rows = save.at("explorationLayerBlockStates"), &size = save.at("dimensions");
    const size_t columns = size.at("columns");
    if (rows.empty() || columns == 0 || rows.size() != size.at("rows"))
        throw std::runtime_error("the saved dig site has no cells or the wrong number of rows");
    saved.blockStates.clear();
    for (const Json& row : rows) {
        if (row.size() != columns)
            throw std::runtime_error("the saved dig site has a row of the wrong length");
        auto& states = saved.blockStates.emplace_back();
        for (const Json& state : row) {
            states.push_back({savedBlockType(state.at("blockType"))});
            const BlockInfo* block = blockInfo(states.back().blockType);
            if (block && block->maxHP > 0 && state.contains("currentHP"))
                states.back().currentHP = state["currentHP"].get<int>();
        }
    }
    saved.collectionObjects.clear();
    for (const Json& object : save.at("collectionObjects")) {
        saved.collectionObjects.push_back(
            {objectType(object.at("type")), {object.at("col"), object.at("row")}, object.at("contentName")});
        if (!canBeFound(saved.collectionObjects.back(), saved))
            throw std::runtime_error("the saved dig site has a hidden object that can't be found");
    }
    const Json& special = save.at("specialCollectibles");
    saved.specialCollectibles = {special.at("totalRelics"), special.at("totalBluePrints"),
                                 special.at("relicsCollected"), special.at("bluePrintsCollected")};
    saved.digSiteType = save.value("digSiteType", site.digSiteType);
    saved.digSiteName = save.value("digSiteName", site.digSiteName);
    if (save.contains("lastCol") && save.contains("lastRow"))
        saved.focusCell = CellCoord{save["lastCol"], save["lastRow"]};
    site = std::move(saved);
}

Json toSaveData(const GridConfiguration& site) {
    Json rows = Json::array();
    for (const auto& states : site.blockStates) {
        Json& row = rows.emplace_back(Json::array());
        for (const ExplorationBlockState& state : states) {
            row.push_back({{"blockType", state.blockType}});
            if (state.currentHP) row.back()["currentHP"] = *state.currentHP;
        }
    }
    Json objects = Json::array();
    for (const CollectionObject& object : site.collectionObjects)
        objects.push_back({{"type", kObjectTypes[static_cast<size_t>(object.type)]},
                           {"col", object.coord.col},
                           {"row", object.coord.row},
                           {"contentName", object.contentName}});
    const SpecialCollectibles& special = site.specialCollectibles;
    Json save = {{"blockSize", {{"width", site.blockSize.width}, {"height", site.blockSize.height}}},
                 {"dimensions", {{"rows", site.rows()}, {"columns", site.columns()}}},
                 {"explorationLayerBlockStates", std::move(rows)},
                 {"collectionObjects", std::move(objects)},
                 {"specialCollectibles",
                  {{"totalRelics", special.totalRelics},
                   {"totalBluePrints", special.totalBluePrints},
                   {"relicsCollected", special.relicsCollected},
                   {"bluePrintsCollected", special.bluePrintsCollected}}},
                 {"digSiteType", site.digSiteType},
                 {"digSiteName", site.digSiteName}};
    if (site.focusCell) {
        save["lastCol"] = site.focusCell->col;
        save["lastRow"] = site.focusCell->row;
    }
    return save;
}
