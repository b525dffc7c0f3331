// Whether the web can be reached, asked once a run.
#pragma once

#include <optional>
#include <string>

#include "platform/Callback.h"
#include "platform/WebView.h"

namespace ZBInternet {

// Asks the address, which is a setting of the game: whatever answers there, the web can be reached. Without
// an address it counts as there.
void start(const std::string& url);
void stop();

// Calls one of the two at once when the answer is known, and tells which. Else they wait for it, the latest
// pair first.
std::optional<bool> executeIfInternet(Callback<void()> online, Callback<void()> offline);

// A page above the game; in a simulator a plain rectangle in its place. A second one takes the place of the
// first.
void showWebPopup(WebView::Params params);
void cancelWebPopup();

}  // namespace ZBInternet
