// The images for the tile codes of the continent maps.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/World/ContinentConfiguration.h"
#include "platform/Json.h"

class BlockTiles {
public:
    // `catalogue` is the content of `assets/ContinentLevels/TileCatalogue.json`. It contains the frame name
    // for each layer type and tile code.
    explicit BlockTiles(const Json& catalogue);

    // Returns the frame name of a tile; null if the code has no image.
    const std::string* getTile(LayerType type, int code) const { return getTile(type, std::to_string(code)); }

    // Returns the frame name of an icon on the map. `key` is "kHouse", or the type of a site, such as
    // "kMineGrass". For the flag on a site where everything was found, `key` is "kBlockTypeTargetNoItems".
    const std::string* getIcon(std::string_view key) const { return getTile(kLayerType5, key); }

private:
    const std::string* getTile(LayerType type, std::string_view key) const;

    std::map<LayerType, std::map<std::string, std::string, std::less<>>> frames_;
};

// Returns the visible frames of each background layer. A cell is null if it has no tile, or if a tile of a
// higher layer covers it completely.
std::vector<Matrix<const std::string*>> visibleTiles(const BlockTiles& tiles,
                                                     const std::vector<GridLayer>& layers);
