// Tells the social network that the game is installed here; at every start, since only the network knows what
// it has heard already.
#pragma once

#include <string>

// Provided by a phone as "ZBNFacebook"; see NativePlugin.h.
class InstallPlugin {
public:
    virtual ~InstallPlugin() = default;
    virtual void registerInstall(const std::string& appId) = 0;
};

namespace ZBRegister {

void registerInstall(const std::string& appId);        // through the network's own software
void registerNativeInstall(const std::string& appId);  // through one made for this alone

}  // namespace ZBRegister
