// Every advertising network that the program knows. A new one is a row or a line in All.cpp.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/ZBAdsConfig.h"

// Those that the ads document has asked for, each made once.
class AdNetworks {
public:
    // Null when there is none of that name. A hyphen and a number may follow it, for a network that has
    // several entries in the document.
    AdNetwork* find(const std::string& name, const ZBAdsConfig& config);

private:
    std::map<std::string, std::unique_ptr<AdNetwork>> networks_;
};
