// Checks once, at the start, whether the device is online. Also shows web pages above the game.
#pragma once

#include <optional>
#include <string>

#include "platform/Callback.h"
#include "platform/WebView.h"

namespace ZBInternet {

// Sends a request to `url`. The device counts as online if a page is returned, even an error page, or if
// `url` is empty.
void start(const std::string& url);
void stop();

// Calls `online` or `offline`, and returns whether the device is online. If the check is still running,
// returns nullopt, and calls `online` or `offline` after the check. If several callbacks wait for the check,
// the latest ones are called first.
std::optional<bool> executeIfInternet(Callback<void()> online, Callback<void()> offline);

// Shows a web page above the game and closes the previous one. Desktops open the page in the browser instead,
// and simulators show a plain rectangle.
void showWebPopup(WebView::Params params);
void cancelWebPopup();

}  // namespace ZBInternet
