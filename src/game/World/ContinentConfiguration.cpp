#include "game/World/ContinentConfiguration.h"

#include <stdexcept>
#include <string>
#include <utility>

#include "game/World/MapDocument.h"
#include "platform/Errors.h"

namespace {

GridLayer readLayer(const Json& layer) {
    return {.type = static_cast<LayerType>(
                std::stoi(propertiesOf(layer).at("type").get_ref<const std::string&>())),
            .map = layerCodes(layer)};
}

}  // namespace

ContinentConfiguration continentFromMap(const Json& map) {
    ContinentConfiguration continent;
    for (const Json& each : map.at("layers")) {
        GridLayer layer = readLayer(each);
        if (layer.type == kLayerType5)
            continent.explorationLayer = std::move(layer);
        else
            continent.backgroundLayers.push_back(std::move(layer));
    }
    const auto columns = static_cast<size_t>(continent.columns());
    continent.explorationLayerState.assign(static_cast<size_t>(continent.rows()),
                                           std::vector(columns, kBlockStateIdle));
    forEachCell(continent.columns(), continent.rows(), [&](CellCoord coord) {
        BlockState& state = at(continent.explorationLayerState, coord);
        for (const GridLayer& layer : continent.backgroundLayers)
            if (layer.type == kLayerType4 && at(layer.map, coord) != 0) state = kBlockStateEmpty;
        if (at(continent.explorationLayer.map, coord) != kHouseCode) return;
        state = kBlockStateTarget;
        continent.balloonCell = coord;
    });
    if (continent.rows() == 0) throw std::runtime_error("the continent has no exploration layer");
    if (!continent.balloonCell) {
        Errors::warn("A continent's map has no house, so the balloon starts in the middle");
        continent.balloonCell = CellCoord{continent.columns() / 2, continent.rows() / 2};
    }
    return continent;
}

void applySaveData(const Json& save, ContinentConfiguration& continent) {
    Matrix<BlockState> states = continent.explorationLayerState;
    if (save.contains("explorationLayerState")) {
        const Json& rows = save["explorationLayerState"];
        if (rows.size() != states.size())
            throw std::runtime_error("the saved continent has a different height");
        for (size_t row = 0; row < states.size(); ++row) {
            if (rows[row].size() != states[row].size())
                throw std::runtime_error("the saved continent has a different width");
            for (size_t column = 0; column < states[row].size(); ++column) {
                const int state = rows[row][column];
                if (state < kBlockStateIdle || state > kBlockStateTargetNoItems)
                    throw std::runtime_error("the saved continent has a cell with an unknown state");
                // Ignore the saved state: a game update has changed this cell from land under fog to water,
                // which has no fog.
                if (states[row][column] == kBlockStateEmpty && state == kBlockStateIdle) continue;
                states[row][column] = static_cast<BlockState>(state);
            }
        }
    }
    const CellCoord balloon{.col = save.at("lastCol"), .row = save.at("lastRow")};
    if (!continent.contains(balloon)) throw std::runtime_error("the saved balloon is outside of the map");
    continent.explorationLayerState = std::move(states);
    continent.balloonCell = balloon;
}

Json toSaveData(const ContinentConfiguration& continent) {
    Json save = {{"explorationLayerState", continent.explorationLayerState}};
    if (continent.balloonCell) {
        save["lastCol"] = continent.balloonCell->col;
        save["lastRow"] = continent.balloonCell->row;
    }
    return save;
}
