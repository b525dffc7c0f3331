// Reports to the social network that the game is installed. Call one of the functions at every start of the
// game, because only the network knows whether the installation is already registered.
#pragma once

#include <string>

// Native plug-in "ZBNFacebook"; see NativePlugin.h.
class InstallPlugin {
public:
    virtual ~InstallPlugin() = default;
    virtual void registerInstall(const std::string& appId) = 0;
};

namespace ZBRegister {

void registerInstall(const std::string& appId);        // uses SocialPlugin
void registerNativeInstall(const std::string& appId);  // uses InstallPlugin

}  // namespace ZBRegister
