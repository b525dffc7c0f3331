// Shows a web page above the game, if the device supports it.
#pragma once

#include <memory>
#include <string>

#include "platform/Callback.h"
#include "platform/Geometry.h"

// The web page closes when this object is destroyed.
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
        // Called before each URL is loaded, including the first one. Returns whether to load the URL. If
        // loading fails, called again with an `errorCode`.
        Callback<bool(const UrlRequest&)> onUrlRequest;
    };
    virtual ~WebView() = default;

    // On devices without web views, such as desktops, opens the page in the browser and returns null.
    static std::unique_ptr<WebView> open(Params params);
    static bool isAvailable();

    // The native phone app that contains the game sets a factory for web views. Tests set their own factory.
    using Factory = Callback<std::unique_ptr<WebView>(Params)>;
    static void setFactory(Factory factory);
};
