// Functions to read the maps and save files of continents and dig sites.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>

#include "game/World/CellCoord.h"
#include "platform/Json.h"

// Reads a JSON file from the game's resources. Throws if that fails.
Json readResource(const std::string& path);

template <class Parse>
auto readResource(const std::string& path, Parse&& parse) {
    const Json document = readResource(path);
    try {
        return parse(document);
    } catch (const std::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

// Returns the properties as an object. The map editor saves them as a list of {name, value}, but maps that
// were written by hand have an object.
Json propertiesOf(const Json& node);

// Returns the tile codes of a layer. Throws if their number doesn't fit the layer's size.
Matrix<int> layerCodes(const Json& layer);

// Calls `restore` with the player's save file, if there is one. If `restore` throws, the file is moved aside,
// and `restore` is called with the last backup. If there is no valid backup, a dialog reports the damage.
void restoreSave(const std::string& fileName, const std::function<void(const Json& save)>& restore);
