#include "zblibrary/screens/ZBContentLoading.h"

#include <utility>

#include "platform/Screen.h"
#include "platform/Sprite.h"
#include "zblibrary/screens/LaunchImage.h"
#include "zblibrary/screens/ZBTouchLocker.h"

ZBContentLoading::ZBContentLoading(ZBContentStack& stack, Params params)
    : ZBContent(stack), params_(std::move(params)) {
    ZBTouchLocker::lockGlobalTouch(*this);
    addLaunchImage(*this);
    auto& lamps = add<Sprite>({.image = "zblibrary/ZBAssets/ZBContentLoading/ZBContentLoading-sheet.png",
                               .sequences = {{.name = "loop", .frames = {1, 2, 3, 4, 4}, .time = 700}}});
    lamps.moveTo(Screen::fromCenter(0, 100));
    lamps.play();
}

void ZBContentLoading::animateIn(Callback<void()> onDone) {
    alpha = 1;
    onDone();
}

void ZBContentLoading::onOpened() {
    timers.start(
        ServiceTimer({.duration = params_.loadingTime, .onTick = [this] { finish(params_.callback); }}));
}
