// Creates the ad networks. To add a network with an AdPlugin, extend `kPluginNetworks` in AdNetworks.cpp. For
// any other network, extend `create` there.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/ZBAdsConfig.h"

// Owns the networks that are listed in the ads document, see AdsDocument.h.
class AdNetworks {
public:
    // Returns the network with this name, and creates it at the first call. Returns null if the name is
    // unknown. The name may end with a hyphen and a number, such as "adx-2", if a network has several entries
    // in the document.
    AdNetwork* find(const std::string& name, const ZBAdsConfig& config);

private:
    std::map<std::string, std::unique_ptr<AdNetwork>> networks_;
};
