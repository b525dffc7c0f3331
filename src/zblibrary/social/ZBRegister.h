// Reports to the social network that the game is installed. This happens at every start of the game, because
// only the network knows whether the installation is already registered.
#pragma once

#include <string>

// Native plug-in "ZBNFacebook" that reports the installation; see NativePlugin.h.
class InstallPlugin {
public:
    virtual ~InstallPlugin() = default;
    virtual void registerInstall(const std::string& appId) = 0;
};

namespace ZBRegister {

void registerInstall(const std::string& appId);        // uses the SocialPlugin; called by ZBLibrary::start
void registerNativeInstall(const std::string& appId);  // for games with an InstallPlugin; call it yourself

}  // namespace ZBRegister
