// Shows a web page above the game, if the device supports it.
#pragma once

#include <memory>
#include <string>

#include "platform/Callback.h"
#include "platform/Geometry.h"

// The page is shown until this object is destroyed.
class WebView {
public:
    struct UrlRequest {
        std::string url;
        int errorCode = 0;           // not 0 if loading the URL has failed
        std::string errorMessage{};  // the reason, if the device reports one
    };
    struct Params {
        std::string url;
        Rect rect;  // content units
        // Called before each URL is loaded, including the first one, and if loading fails. Returns whether to
        // load the URL.
        Callback<bool(const UrlRequest&)> onUrlRequest;
    };
    virtual ~WebView() = default;

    // Returns null on devices without web views, such as desktops. There, the browser opens the page.
    static std::unique_ptr<WebView> open(Params params);
    static bool isAvailable();

    // The native code of a phone sets a factory that creates web views. Tests set their own factory.
    using Factory = Callback<std::unique_ptr<WebView>(Params)>;
    static void setFactory(Factory factory);
};
