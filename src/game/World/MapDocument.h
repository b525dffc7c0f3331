// What the documents of continents and dig sites have in common.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>

#include "game/World/CellCoord.h"
#include "platform/Json.h"

// A document that the game came with; throws when it isn't there.
Json readResource(const std::string& path);

// What `make` makes of it; an error names the document.
template <class Parse>
auto readResource(const std::string& path, Parse&& parse) {
    const Json document = readResource(path);
    try {
        return parse(document);
    } catch (const std::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

// The map editor saves properties as a list of {name, value}; written by hand they are an object.
Json propertiesOf(const Json& node);

// The codes of a layer, of which none may be missing.
Matrix<int> layerCodes(const Json& layer);

// Lets `restore` lay the player's save over a map. A save over which it throws is damaged: it is moved aside,
// and the last good state takes its place.
void restoreSave(const std::string& fileName, const std::function<void(const Json& save)>& restore);
