#include "zblibrary/ads/DummyInterstitial.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Text.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

constexpr Color kGrey{0.5, 0.5, 0.5, 1};
constexpr Color kBlack{0, 0, 0, 1};

class View : public Group {
public:
    View(const std::string& screenKey, const std::function<void()>& onClose) {
        name = "dummyInterstitial";
        const Rect& screen = Screen::geometry().visible;
        auto& background = add<Rectangle>({.size = {screen.width, screen.height}, .fill = kGrey});
        background.moveTo(screen.center());
        background.onTouch = [](const Touch&) { return true; };

        auto& text = add<Text>({.text = "Dummy Interstitial Ad\n" + screenKey,
                                .size = 40,
                                .width = 0.8 * std::hypot(screen.width, screen.height),
                                .align = Text::Align::kCenter});
        text.tint = kBlack;
        text.rotation = -std::atan2(screen.height, screen.width) * 180 / std::numbers::pi;
        text.moveTo(screen.center());

        constexpr double kButton = 44;
        add<ButtonWidget>(
            {.style = {.look = ButtonStyle::Files{.defaultFile = "zblibrary/ZBAssets/ZBClose_button.png",
                                                  .size = {kButton, kButton}}},
             .name = "closeBtn",
             .position = {screen.right() - kButton / 2, screen.y + kButton / 2},
             .onRelease = [this, onClose] {
                 remove();
                 onClose();
             }});
    }
};

class Ad : public Interstitial {
public:
    explicit Ad(const std::string& forScreen) { screen = forScreen; }
    void display(std::function<void()> onClose) override { Stage::top().add<View>(screen, onClose); }
};

}  // namespace

void DummyInterstitial::prepareInterstitial(const std::string& screen, Answer answer) {
    const double time = std::uniform_int_distribution(1500, 2500)(random_);  // ms
    preparing_.start({.duration = time, .onTick = [screen, answer = std::move(answer)] {
                          answer(std::make_shared<Ad>(screen));
                      }});
}
