#include "platform/WebView.h"

#include <utility>

#include "platform/Dialog.h"

namespace {
WebView::Factory factory;
}

std::unique_ptr<WebView> WebView::open(Params params) {
    if (factory) return factory(std::move(params));
    Dialog::openUrl(params.url);
    return nullptr;
}

bool WebView::isAvailable() { return static_cast<bool>(factory); }
void WebView::setFactory(Factory newFactory) { factory = std::move(newFactory); }
