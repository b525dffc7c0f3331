// What the documents of continents and dig sites have in common.
#pragma once

#include <string>

#include "platform/Json.h"

// The map editor saves properties as a list of {name, value}; written by hand they are an object.
inline Json propertiesOf(const Json& node) {
    const Json& properties = node.at("properties");
    if (!properties.is_array()) return properties;
    Json byName = Json::object();
    for (const Json& entry : properties) byName[entry.at("name").get<std::string>()] = entry.at("value");
    return byName;
}
