#include "old/ads/ZBAdsOverlay.h"

#include <utility>

#include "platform/Screen.h"
#include "platform/Shape.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace old::ads {

namespace {
constexpr double kGap = 5;  // between the buttons and the edges of the screen
}

ZBAdsOverlay::ZBAdsOverlay(Params params)
    : params_(std::move(params)), backKey_(ZBBackKeyListeners::insertBackKeyListener([] {})) {
    const Rect screen = Screen::geometry().visible;
    auto& background =
        add<Rectangle>({.size = {screen.width, screen.height}, .fill = Color{0, 0, 0, 190 / 255.f}});
    background.moveTo(screen.center());
    background.blockTouches();
    constexpr Size kClose{26, 26};
    add<ButtonWidget>(
        {.style = {.look = ButtonStyle::ImageFiles{.defaultFile = "zblibrary/ZBAssets/ZBClose_button.png",
                                                   .size = kClose}},
         .name = "adsOverlayCloseBtn",
         .position = {screen.right() - kGap - kClose.width / 2, screen.bottom() - kGap - kClose.height / 2},
         .onRelease = [this] { close(); }});

    const Product* removal = ZBProducts::getProduct(params_.removeAdsProductName);
    if (!removal || removal->alreadyBoughtProduct()) return;
    constexpr Size kRemove{100, 25};
    add<ButtonWidget>(
        {.style = {.look = ButtonStyle::VectorShape{.size = kRemove},
                   .label = {.font = "HelveticaNeue-Bold", .size = 14, .offset = {0, -2}, .emboss = true}},
         .name = "adsOverlayRemoveAdsBtn",
         .label = "Remove Ads",
         .position = {screen.x + kGap + kRemove.width / 2, screen.bottom() - kGap - kRemove.height / 2},
         .onRelease = [this] { buy(); }});
}

void ZBAdsOverlay::onEnter() { params_.showFullWebView({0, 0, 320, 320}); }

void ZBAdsOverlay::buy() {
    const auto closeOn = [this](const auto& notification) {
        purchase_.push_back(ZBNotification::listen(notification, [this](const auto&...) { close(); }));
    };
    closeOn(kNotificationProductNotAvailable);
    closeOn(kNotificationDidBuy);
    closeOn(kNotificationDidNotBuy);
    ZBShop::buy(ZBProducts::getProduct(params_.removeAdsProductName), ZBShop::Payment::kStore);
}

void ZBAdsOverlay::onExit() { std::exchange(params_.hideFull, {})(); }

void ZBAdsOverlay::close() {
    purchase_.clear();
    onExit();
    Scenes::hideOverlay();
}

}  // namespace old::ads
