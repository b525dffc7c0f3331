#include "platform/WebView.h"

#include <utility>

#include "platform/Dialog.h"

namespace {
WebView::Maker maker;
}

std::unique_ptr<WebView> WebView::open(Params params) {
    if (maker) return maker(std::move(params));
    Dialog::openAddress(params.url);
    return nullptr;
}

bool WebView::isAvailable() { return static_cast<bool>(maker); }
void WebView::setMaker(Maker newMaker) { maker = std::move(newMaker); }
