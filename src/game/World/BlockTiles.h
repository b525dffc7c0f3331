// The pictures behind the codes of the continents' maps.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/World/ContinentConfiguration.h"
#include "platform/Json.h"

class BlockTiles {
public:
    // `assets/ContinentLevels/TileCatalogue.json`: layer type, code, name of a frame.
    explicit BlockTiles(const Json& catalogue);

    // The frame; null for a code without a picture.
    const std::string* getTile(LayerType type, int code) const { return getTile(type, std::to_string(code)); }

    // Of the house ("kHouse"), a type of site, or the flag of a site without findings.
    const std::string* getIcon(std::string_view key) const { return getTile(kLayerType5, key); }

private:
    const std::string* getTile(LayerType type, std::string_view key) const;

    std::map<LayerType, std::map<std::string, std::string, std::less<>>> frames_;
};

// What shows in each cell: one matrix of frames for each background layer, null where there is nothing, or
// where a later layer fills the cell.
std::vector<Matrix<const std::string*>> visibleTiles(const BlockTiles& tiles,
                                                     const std::vector<GridLayer>& layers);
