// The shape of an advertising network in the earlier ads service: it showed what it had at once, for whatever
// screen. Today's is zblibrary/ads/AdNetwork.h. What a network lacks stays as it is here.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/WeakRef.h"
#include "zblibrary/ads/BannerNetwork.h"

namespace old::ads {

class OlderAdNetwork : public Referable {  // a plug-in may live on and report late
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
