// A continent as data: as its map describes it, and with what the player has revealed of it.
#pragma once

#include <optional>
#include <vector>

#include "game/Configs/Constants.h"
#include "game/World/GridConfiguration.h"
#include "platform/Json.h"

inline constexpr int kHouseCode = -1;  // on the exploration layer; a site stands there by its number

template <class T>
using Matrix = std::vector<std::vector<T>>;  // row by row

struct GridLayer {
    LayerType type = kLayerType1;
    Matrix<int> map;
};

struct ContinentConfiguration {
    std::vector<GridLayer> backgroundLayers;  // the lowest first
    GridLayer explorationLayer;
    Matrix<BlockState> explorationLayerState;
    std::optional<Place> lastPlace;  // where the balloon stands

    int rows() const { return static_cast<int>(explorationLayer.map.size()); }
    int columns() const { return rows() == 0 ? 0 : static_cast<int>(explorationLayer.map.front().size()); }
    bool contains(Place place) const {
        return place.col >= 1 && place.col <= columns() && place.row >= 1 && place.row <= rows();
    }
};

// A cell of a matrix, which must be there.
template <class T>
T& at(Matrix<T>& matrix, Place place) {
    return matrix.at(static_cast<size_t>(place.row - 1)).at(static_cast<size_t>(place.col - 1));
}
template <class T>
const T& at(const Matrix<T>& matrix, Place place) {
    return matrix.at(static_cast<size_t>(place.row - 1)).at(static_cast<size_t>(place.col - 1));
}

// As it is for a player who is new there. Throws when the document isn't whole.
ContinentConfiguration continentFromMap(const Json& map);

// Lays the player's save over it. Throws, and changes nothing, when the save doesn't fit the map.
void restoreFrom(const Json& save, ContinentConfiguration& continent);

Json saveFrom(const ContinentConfiguration& continent);
