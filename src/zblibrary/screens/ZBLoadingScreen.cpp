#include "zblibrary/screens/ZBLoadingScreen.h"

#include <utility>

#include "platform/Mask.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Text.h"
#include "platform/Tween.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/screens/InputBlocker.h"
#include "zblibrary/screens/LaunchImage.h"

namespace ZBLoadingScreen {

namespace {

constexpr Color kGrey{0.86f, 0.86f, 0.86f, 1};
constexpr Color kDarkGrey{0.29f, 0.29f, 0.29f, 1};
constexpr double kBarWidth = 200;
constexpr double kMinFillWidth = 10;

WeakRef<InputBlocker> shown;

void show(const Params& params, Callback<void()> onFull) {
    hideLoadingScreen();
    auto& screen = Stage::top().add<InputBlocker>();
    shown = screen;
    addLaunchImage(screen);

    auto& bar = screen.add<Group>();
    bar.moveTo(params.bar.value_or(Screen::fromCenter(0, 100)));
    bar.add<Rectangle>({.size = {kBarWidth + 4, 20}, .cornerRadius = 8, .fill = kGrey});
    bar.add<Rectangle>({.size = {kBarWidth, 15}, .cornerRadius = 8, .fill = Color{}});
    auto& fillGroup = bar.add<Group>();
    fillGroup.mask = Mask::rectangle({-kBarWidth / 2, -7.5, kBarWidth, 15});
    auto& fill = fillGroup.add<Rectangle>({.size = {kBarWidth, 15}, .cornerRadius = 8, .fill = kGrey});
    fill.x = kMinFillWidth - kBarWidth;
    auto& label = bar.add<Text>({.text = "Loading...", .font = params.textFont, .size = 11});
    label.tint = kDarkGrey;

    Tween::from(bar, {.alpha = 0, .time = 250}).detach();
    Tween::to(fill, {.x = 0, .time = params.loadTime, .onComplete = std::move(onFull)}).detach();
}

}  // namespace

void gotoSceneWithLoading(Scenes::Factory target, const Params& params) {
    const Platform platform = ZBDevices::platform();
    if (!platform.ios && !platform.android && !platform.winphone) return Scenes::change(std::move(target));
    if (!target) return showLoadingScreen(params);
    target.preload();
    show(params, [target = std::move(target)] {
        Scenes::change(target);
        hideLoadingScreen();
    });
}

void showLoadingScreen(const Params& params) { show(params, {}); }

void hideLoadingScreen() {
    if (shown) shown->remove();
}

}  // namespace ZBLoadingScreen
