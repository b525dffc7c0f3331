#include "zblibrary/social/ZBRegister.h"

#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/social/SocialPlugin.h"

void ZBRegister::registerInstall(const std::string& appId) {
    if (auto* const plugin = NativePlugin<SocialPlugin>::tryFind(kSocialPlugin))
        plugin->publishInstall(appId);
}

void ZBRegister::registerNativeInstall(const std::string& appId) {
    if (auto* const plugin = NativePlugin<InstallPlugin>::find("ZBNFacebook")) plugin->registerInstall(appId);
}
