#include "zblibrary/ads/networks/HtmlInterstitial.h"

#include <utility>

#include "platform/Files.h"

bool HtmlInterstitial::init(const Json& params, const Callbacks& callbacks) {
    if (callbacks.close)
        closed_ = NativeBridge::on("WP8-ClosedWebView-" + name_,
                                   [close = callbacks.close](const Json&) { close(); });
    url_ = textIn(params, "url");
    // Accept only web pages. The native phone app, which shows the page, would also open local files.
    if (!url_.starts_with("http://") && !url_.starts_with("https://")) url_.clear();
    return true;
}

void HtmlInterstitial::prepareInterstitial(const std::string&, OnPrepared onPrepared) {
    if (ad_ || url_.empty()) return onPrepared(ad_);
    const auto onResponse = [this, onPrepared = std::move(onPrepared)](const std::optional<std::string>& body,
                                                                       auto&) {
        const auto page = body ? Files::read(file(), Files::Folder::kTemporary) : std::nullopt;
        if (page && !page->empty()) ad_ = std::make_shared<Interstitial>();
        onPrepared(ad_);
    };
    download_ = WebRequest({.url = url_, .file = file(), .onResponse = onResponse});
}

void HtmlInterstitial::displayInterstitial(const Ad&, const std::string&) {
    NativeBridge::ask("WPShowWebView", {{"file", Files::pathFor(file(), Files::Folder::kTemporary).string()},
                                        {"moduleId", name_},
                                        {"targetUrl", url_}});
}
