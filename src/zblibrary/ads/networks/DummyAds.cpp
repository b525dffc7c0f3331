#include "zblibrary/ads/networks/DummyAds.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>
#include <utility>

#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Text.h"
#include "platform/Tween.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

constexpr Color kGrey{0.5, 0.5, 0.5, 1};
constexpr Color kBlack{0, 0, 0, 1};

// Covers everything until it is closed.
class View : public Group {
public:
    explicit View(std::function<void()> onClose) {
        const Rect& screen = Screen::geometry().visible;
        auto& background = add<Rectangle>({.size = {screen.width, screen.height}, .fill = kGrey});
        background.moveTo(screen.center());
        background.keepTouches();
        constexpr double kButton = 44;
        closeButton = &add<ButtonWidget>(
            {.style = {.look = ButtonStyle::Files{.defaultFile = "zblibrary/ZBAssets/ZBClose_button.png",
                                                  .size = {kButton, kButton}}},
             .name = "closeBtn",
             .position = {screen.right() - kButton / 2, screen.y + kButton / 2},
             .onRelease = [this, onClose = std::move(onClose)] {
                 remove();
                 onClose();
             }});
    }

protected:
    Text& write(const std::string& line, double size, Point offset = {}) {
        const Rect& screen = Screen::geometry().visible;
        auto& text = add<Text>({.text = line,
                                .size = size,
                                .width = 0.8 * std::hypot(screen.width, screen.height),
                                .align = Text::Align::kCenter});
        text.tint = kBlack;
        text.moveTo(screen.center() + offset);
        return text;
    }

    ButtonWidget* closeButton;
};

class Poster : public View {
public:
    Poster(const std::string& screenKey, std::function<void()> onClose) : View(std::move(onClose)) {
        const Rect& screen = Screen::geometry().visible;
        write("Dummy Interstitial Ad\n" + screenKey, 40).rotation =
            -std::atan2(screen.height, screen.width) * 180 / std::numbers::pi;
        closeButton->toFront();
    }
};

class Video : public View {
public:
    Video(const std::function<void(bool)>& onClose, bool showCloseButton)
        : View([this, onClose] { onClose(secondsLeft_ == 0); }) {
        write("Dummy Interstitial Video", 30, {0, -20});
        countdown_ = &write("", 20, {0, 20});
        closeButton->visible = showCloseButton;
        closeButton->toFront();
        tell();
        playing_ = Timer({.duration = 1000, .count = secondsLeft_, .onTick = [this] {
                              --secondsLeft_;
                              tell();
                          }});
        entering_ = Tween::from(*this, {.x = Screen::geometry().visible.width, .time = 250});
    }

private:
    void tell() {
        if (secondsLeft_ > 0)
            return countdown_->setText(fmt::format("{} seconds left for reward", secondsLeft_));
        countdown_->setText("Thanks for \"watching\".");
        closeButton->visible = true;
    }

    int secondsLeft_ = 5;
    Text* countdown_;
    Timer playing_;
    Tween entering_;
};

class Ad : public Interstitial {
public:
    explicit Ad(const std::string& forScreen) { screen = forScreen; }
    void display(std::function<void()> onClose) override {
        Stage::top().add<Poster>(screen, std::move(onClose));
    }
};

}  // namespace

void DummyBanner::showBanner(const BannerPlace& place, std::function<void(bool)> onLoaded) {
    constexpr Size kSize{320, 50};
    Group& banner = Stage::top().add<Group>();
    banner.moveTo(place.position +
                  Point{(0.5 - place.anchor.x) * kSize.width, (0.5 - place.anchor.y) * kSize.height});
    banner.add<Rectangle>({.size = kSize, .fill = kGrey}).keepTouches();
    banner.add<Text>({.text = "Dummy Banner Ad", .size = 30}).tint = kBlack;
    banner_ = banner;
    onLoaded(true);
}

void DummyBanner::hideBanner() {
    if (banner_) banner_->remove();
}

void DummyInterstitial::prepareInterstitial(const std::string& screen, Answer answer) {
    const double time = std::uniform_int_distribution(1500, 2500)(random_);  // ms
    preparing_.start({.duration = time, .onTick = [screen, answer = std::move(answer)] {
                          answer(std::make_shared<Ad>(screen));
                      }});
}

void DummyIncentivizedInterstitial::showIncentivizedInterstitial(std::function<void(bool)> onClose,
                                                                 bool showCloseButton) {
    constexpr double kLoadingTime = 20'000;  // ms
    loading_ = Timer({.duration = kLoadingTime});
    ZBNotification::notify(kZBWillBlockUI);
    Stage::top().add<Video>(onClose, showCloseButton);
}
