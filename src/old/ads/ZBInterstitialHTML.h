// A web page as a full-screen ad. Use zblibrary/ads/networks/HtmlInterstitial.h instead. In this older
// version, the game opens the page in a WebView. In the newer one, the native phone app that contains the
// game shows the page.
#pragma once

#include <memory>
#include <vector>

#include "old/ads/OlderAdNetwork.h"
#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Web.h"
#include "platform/WebView.h"

namespace old::ads {

class ZBInterstitialHTML : public OlderAdNetwork {
public:
    ~ZBInterstitialHTML() override;

    // `info` contains `requestUrl`, `requestType` ("GET" or "POST") and `requestParams`.
    void init(const Json& info, Callback<void()> onClick = {}, Callback<void()> onClose = {}) override;
    void cacheScreen(const std::string& screen) override;
    void showInterstitial(const std::string& screen, Callback<void(bool)> onLoaded) override;

private:
    void fetch(Callback<void(bool hasPage)> onFetched);
    void open();
    void close(const Callback<void()>& onClosed);

    Json info_ = Json::object();
    Callback<void()> onClick_, onClose_;
    bool isCached_ = false;
    std::vector<Callback<void(bool hasPage)>> onFetched_;
    WebRequest request_;
    WeakRef<Group> group_;
    std::unique_ptr<WebView> view_;
};

}  // namespace old::ads
