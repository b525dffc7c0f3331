// Older interface for ad networks. Use zblibrary/ads/AdNetwork.h instead, which always prepares full-screen
// ads before it shows them. Networks override only the functions that they support.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/WeakRef.h"
#include "zblibrary/ads/BannerNetwork.h"

namespace old::ads {

// Referable, so that a late call from a plug-in can detect that the network was destroyed.
class OlderAdNetwork : public Referable {
public:
    virtual void init(const Json& /*info*/, Callback<void()> /*onClick*/ = {},
                      Callback<void()> /*onClose*/ = {}) {}
    virtual void showInterstitial(const std::string& /*screen*/, Callback<void(bool isLoaded)> /*onLoaded*/) {
    }
    virtual void cacheScreen(const std::string& /*screen*/) {}
    virtual void interstitialEnabled(bool /*isEnabled*/) {}
    virtual void showBanner(const BannerLayout& /*layout*/, Callback<void(bool isShown)> /*onLoaded*/) {}
    virtual void hideBanner() {}
};

}  // namespace old::ads
