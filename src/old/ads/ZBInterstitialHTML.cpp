#include "old/ads/ZBInterstitialHTML.h"

#include <fmt/format.h>

#include <utility>

#include "platform/Dialog.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Listeners.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/Web.h"
#include "zblibrary/screens/InputBlocker.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace old::ads {

namespace {

constexpr auto kPage = "interstitialHTML.html";
constexpr double kInset = 22;

std::string pageUrl() { return "file://" + Files::pathFor(kPage, Files::Folder::kTemporary).string(); }

// Encodes a value like an HTML form: spaces as "+", line breaks as CR and LF.
std::string formEncode(const std::string& value) {
    std::string encoded;
    for (const char character : value)
        encoded += character == ' '    ? "+"
                   : character == '\n' ? "%0D%0A"
                                       : urlEncode(std::string(1, character));
    return encoded;
}

std::string textOf(const Json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

}  // namespace

ZBInterstitialHTML::~ZBInterstitialHTML() {
    if (group_) group_->remove();
}

void ZBInterstitialHTML::init(const Json& info, Callback<void()> onClick, Callback<void()> onClose) {
    info_ = info.is_object() ? info : Json::object();
    onClick_ = std::move(onClick);
    onClose_ = std::move(onClose);
}

void ZBInterstitialHTML::fetch(Callback<void(bool)> onFetched) {
    onFetched_.push_back(std::move(onFetched));
    if (onFetched_.size() > 1) return;  // the page is already being downloaded
    std::string params;
    if (const Json& given = fieldIn(info_, "requestParams"); given.is_object())
        for (const auto& [name, value] : given.items())
            params += formEncode(name) + "=" + formEncode(textOf(value)) + "&";
    const bool isPost = info_.value("requestType", Json()) == "POST";
    const std::string url = textOf(info_.value("requestUrl", Json("")));
    WebRequest::Params request{.url = isPost ? url : url + "?" + params, .file = kPage};
    if (isPost) {
        request.method = "POST";
        request.headers = {"Content-Type: application/x-www-form-urlencoded", "Accept: text/html"};
        request.body = params;
    }
    request.onResponse = [this](const auto& body, const auto&) {
        const auto page = body ? Files::read(kPage, Files::Folder::kTemporary) : std::nullopt;
        const WeakRef<ZBInterstitialHTML> self(this);
        for (const auto& callback : std::exchange(onFetched_, {}))
            if (self) callback(page && !page->empty());
    };
    request_ = WebRequest(std::move(request));
}

void ZBInterstitialHTML::cacheScreen(const std::string&) {
    fetch([this](bool hasPage) { isCached_ = hasPage; });
}

void ZBInterstitialHTML::showInterstitial(const std::string&, Callback<void(bool)> onLoaded) {
    const auto showPage = [this, onLoaded = std::move(onLoaded)](bool hasPage) {
        const bool canShow = hasPage && WebView::isAvailable() && !group_;  // one page at a time
        if (canShow) open();
        onLoaded(canShow);
    };
    if (isCached_) return showPage(true);
    fetch(showPage);
}

void ZBInterstitialHTML::open() {
    const Rect screen = Screen::geometry().visible;
    auto& group = Stage::top().add<InputBlocker>();
    group_ = group;
    group.add<ButtonWidget>(
        {.style = {.look = ButtonStyle::ImageFiles{.defaultFile = "zblibrary/ZBAssets/ZBClose_button.png"}},
         .name = "closeBtn",
         .position = {screen.right() - kInset, screen.y + kInset},
         .onRelease = [this] { close(onClose_); }});
    view_ = WebView::open({.url = pageUrl(),
                           .rect = {screen.x + kInset, screen.y + kInset, screen.width - 2 * kInset,
                                    screen.height - 2 * kInset},
                           .onUrlRequest = [this](const WebView::UrlRequest& next) {
                               const std::string url = next.url.substr(0, next.url.find('#'));
                               if (url == pageUrl() || urlDecode(url) == pageUrl()) return true;
                               close([this, url = next.url] {
                                   onClick_();
                                   Dialog::openUrl(url);  // ignores URLs of local files
                               });
                               return false;
                           }});
}

// Closes the page at the end of the frame, because the page itself may be the caller.
void ZBInterstitialHTML::close(const Callback<void()>& onClosed) {
    Frame::atEnd([self = WeakRef<ZBInterstitialHTML>(this), onClosed] {
        if (!self || !self->group_) return;
        self->group_->remove();
        self->view_.reset();
        onClosed();
    });
}

}  // namespace old::ads
