#include "zblibrary/ads/networks/DummyAds.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>
#include <utility>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Text.h"
#include "platform/Tween.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/screens/InputBlocker.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

constexpr Color kGrey{0.5, 0.5, 0.5, 1};
constexpr Color kBlack{0, 0, 0, 1};

// Like a real ad, suspends the game before the browser opens. Then resumes the game: on a desktop, its window
// may stay in front, and nothing else would resume it.
void openSite(const std::string& url) {
    Application::suspend();
    Dialog::openUrl(url);
    Application::resume();
}

auto whenTapped(Callback<void()> action) {
    return [action = std::move(action)](const Touch& touch) {
        if (touch.phase == Touch::Phase::kEnded) action();
        return true;
    };
}

// Base class of the full-screen placeholders.
class DummyAdView : public InputBlocker {
public:
    explicit DummyAdView(const Callback<void()>& onClose) {
        const Rect& screen = Screen::geometry().visible;
        background = &add<Rectangle>({.size = {screen.width, screen.height}, .fill = kGrey});
        background->moveTo(screen.center());
        constexpr double kButtonSize = 44;
        closeButton = &add<ButtonWidget>(
            {.style = {.look = ButtonStyle::ImageFiles{.defaultFile = "zblibrary/ZBAssets/ZBClose_button.png",
                                                       .size = {kButtonSize, kButtonSize}}},
             .name = "closeBtn",
             .position = {screen.right() - kButtonSize / 2, screen.y + kButtonSize / 2},
             .onRelease = [this, onClose] { close(onClose); }});
    }

protected:
    void close(const Callback<void()>& onClose) {
        remove();
        onClose();
    }

    Text& addText(const std::string& line, double size, Point offset = {}) {
        const Rect& screen = Screen::geometry().visible;
        auto& text = add<Text>({.text = line,
                                .size = size,
                                .width = 0.8 * std::hypot(screen.width, screen.height),
                                .align = Text::Align::kCenter});
        text.tint = kBlack;
        text.moveTo(screen.center() + offset);
        return text;
    }

    Rectangle* background;
    ButtonWidget* closeButton;
};

class DummyInterstitialView : public DummyAdView {
public:
    DummyInterstitialView(const std::string& screenKey, const std::string& url,
                          const Callback<void()>& onClose)
        : DummyAdView(onClose) {
        const Rect& screen = Screen::geometry().visible;
        addText("Dummy Interstitial Ad\n" + screenKey, 40).rotation =
            -std::atan2(screen.height, screen.width) * 180 / std::numbers::pi;
        closeButton->toFront();
        background->onTouch = whenTapped([this, url, onClose] {
            openSite(url);
            close(onClose);
        });
    }
};

class DummyVideoView : public DummyAdView {
public:
    DummyVideoView(const Callback<void(bool)>& onClose, bool showCloseButton)
        : DummyAdView([this, onClose] {
              Frame::atEnd([onClose, isWatched = secondsLeft_ == 0] { onClose(isWatched); });
          }) {
        addText("Dummy Interstitial Video", 30, {0, -20});
        countdown_ = &addText("", 20, {0, 20});
        closeButton->visible = showCloseButton;
        closeButton->toFront();
        updateCountdown();
        countdownTimer_ = ServiceTimer({.duration = 1000, .count = secondsLeft_, .onTick = [this] {
                                            --secondsLeft_;
                                            updateCountdown();
                                        }});
        slideIn_ = Tween::from(*this, {.x = Screen::geometry().visible.width, .time = 250});
    }

private:
    void updateCountdown() {
        if (secondsLeft_ > 0)
            return countdown_->setText(fmt::format("{} seconds left for reward", secondsLeft_));
        countdown_->setText("Thanks for \"watching\".");
        closeButton->visible = true;
    }

    int secondsLeft_ = 5;
    Text* countdown_;
    ServiceTimer countdownTimer_;
    Tween slideIn_;
};

}  // namespace

void DummyBanner::showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) {
    constexpr Size kSize{320, 50};
    Group& banner = Stage::top().add<Group>();
    banner.moveTo(layout.position +
                  Point{(0.5 - layout.anchor.x) * kSize.width, (0.5 - layout.anchor.y) * kSize.height});
    banner.add<Rectangle>({.size = kSize, .fill = kGrey}).onTouch =
        whenTapped([url = linkUrl_] { openSite(url); });
    banner.add<Text>({.text = "Dummy Banner Ad", .size = 30}).tint = kBlack;
    banner_ = banner;
    onLoaded(true);
}

void DummyBanner::hideBanner() {
    if (banner_) banner_->remove();
}

bool DummyInterstitial::init(const Json&, const Callbacks& callbacks) {
    if (callbacks.close) onClose_ = callbacks.close;
    return true;
}

void DummyInterstitial::prepareInterstitial(const std::string& screen, OnPrepared onPrepared) {
    if (const Ad prepared = prepared_[screen]) return onPrepared(prepared);
    // Simulate the loading time of a real ad, in ms.
    const double time = std::uniform_int_distribution(1500, 2500)(random_);
    preparing_.start({.duration = time, .onTick = [this, screen, onPrepared = std::move(onPrepared)] {
                          const Ad ad = std::make_shared<Interstitial>(Interstitial{screen});
                          prepared_[screen] = ad;
                          onPrepared(ad);
                      }});
}

void DummyInterstitial::displayInterstitial(const Ad& ad, const std::string&) {
    Stage::top().add<DummyInterstitialView>(ad->screen, linkUrl_, onClose_);
    prepared_.erase(ad->screen);
}

bool DummyInterstitial::validateCache(const Ad& ad) {
    prepared_.erase(ad->screen);
    return false;
}

void DummyIncentivizedInterstitial::showIncentivizedInterstitial(Callback<void(bool)> onClose,
                                                                 bool showCloseButton) {
    if (!hasOfferAvailable()) return reportAd("Dummy Incentivized Interstitial: no offer available");
    constexpr double kLoadingTime = 20'000;  // ms until the next video is available
    loading_ = ServiceTimer({.duration = kLoadingTime});
    ZBNotification::announce(kZBWillBlockUI);
    Stage::top().add<DummyVideoView>(onClose, showCloseButton);
}
