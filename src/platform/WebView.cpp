#include "platform/WebView.h"

#include <utility>

#include "platform/Dialog.h"

namespace {
WebView::Factory maker;
}

std::unique_ptr<WebView> WebView::open(Params params) {
    if (maker) return maker(std::move(params));
    Dialog::openUrl(params.url);
    return nullptr;
}

bool WebView::isAvailable() { return static_cast<bool>(maker); }
void WebView::setFactory(Factory newMaker) { maker = std::move(newMaker); }
