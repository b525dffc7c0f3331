#include "zblibrary/device/ZBInternet.h"

#include <utility>
#include <vector>

#include "platform/Frame.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Web.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBDevices.h"

namespace ZBInternet {

namespace {

struct ConnectionCallbacks {
    Callback<void()> online;
    Callback<void()> offline;

    void call(bool isOnline) const { (isOnline ? online : offline)(); }
};

struct State {
    WebRequest probe;
    std::optional<bool> isOnline;
    std::vector<ConnectionCallbacks> waiting;
    std::unique_ptr<WebView> popup;
    int popupGeneration = 0;  // number of `cancelWebPopup` calls; see `showWebPopup`
    WeakRef<Node> placeholder;
};
Service<State> state{"ZBInternet"};

void setOnline(bool isOnline) {
    state->isOnline = isOnline;
    while (state && !state->waiting.empty()) {
        const ConnectionCallbacks latest = std::move(state->waiting.back());
        state->waiting.pop_back();
        latest.call(isOnline);
    }
}

}  // namespace

void start(const std::string& url) {
    state.emplace();
    if (url.empty()) return setOnline(true);
    state->probe = WebRequest(
        {.url = url, .acceptsErrorStatus = true, .probeOnly = true, .onResponse = [](auto& body, auto&) {
             setOnline(body.has_value());
         }});
}

void stop() {
    if (state) cancelWebPopup();
    state.reset();
}

std::optional<bool> executeIfInternet(Callback<void()> online, Callback<void()> offline) {
    ConnectionCallbacks callbacks{std::move(online), std::move(offline)};
    const auto isOnline = state->isOnline;
    if (isOnline)
        callbacks.call(*isOnline);
    else
        state->waiting.push_back(std::move(callbacks));
    return isOnline;
}

void showWebPopup(WebView::Params params) {
    cancelWebPopup();
    if (!ZBDevices::platform().simulator) {
        const int generation = state->popupGeneration;
        auto popup = WebView::open(std::move(params));
        // Don't keep the page if `open` has called `onUrlRequest`, and this callback has closed the page.
        if (state && state->popupGeneration == generation) state->popup = std::move(popup);
        return;
    }
    auto& placeholder = Stage::top().add<Rectangle>({.size = {params.rect.width, params.rect.height}});
    placeholder.moveTo(params.rect.center());
    state->placeholder = placeholder;
}

void cancelWebPopup() {
    ++state->popupGeneration;
    // The page itself may be the caller, so destroy it only at the end of the frame.
    if (state->popup) Frame::atEnd([closedPopup = std::shared_ptr(std::move(state->popup))] {});
    if (state->placeholder) state->placeholder->remove();
}

}  // namespace ZBInternet
