// A page of the web above everything of the program's own, where the device can show one.
#pragma once

#include <memory>
#include <string>

#include "platform/Callback.h"
#include "platform/Geometry.h"

// Lies on the screen for as long as it lives.
class WebView {
public:
    struct Address {
        std::string url;
        int errorCode = 0;           // not 0 when the page can't be shown
        std::string errorMessage{};  // why, if the device tells
    };
    struct Params {
        std::string url;
        Rect place;  // content units
        // Told of each address before it is loaded, the first one too; answers whether to load it.
        Callback<bool(const Address&)> onAddress;
    };
    virtual ~WebView() = default;

    // Null on a device without such views, like every desktop: there the address opens in the browser.
    static std::unique_ptr<WebView> open(Params params);
    static bool isAvailable();

    // A phone, or a test that follows addresses, brings its own.
    using Maker = Callback<std::unique_ptr<WebView>(Params)>;
    static void setMaker(Maker maker);
};
