#include "game/Screens/ScreenRevive/ReviveMeter.h"

#include <fmt/format.h>

#include "game/Screens/ScreenRevive/ReviveStyles.h"

ReviveMeter::ReviveMeter(const Params& params)
    : bar_(add<LoadingBar>(ReviveStyles::Revive)),
      label_(add<StyledText>({.style = GeneralStylesheet::text::WhiteText})) {
    moveTo(params.position);
    constexpr Point kTitlePosition{0, -25};
    Image& plate = add<Image>({.image = ReviveStyles::imageSheet, .frame = "revivemeter_title"});
    plate.moveTo(kTitlePosition);
    plate.toBack();
    add<StyledText>(
        {.style = GeneralStylesheet::text::WhiteText, .label = "Reviving...", .position = kTitlePosition});
    show(ReviveManager::timeToRevive(), ReviveManager::getReviveDelay(), false);
}

void ReviveMeter::onStart() {
    listen(kReviveManagerNotication, [this](auto& revival) {
        using Phase = ReviveNotificationInfo::Phase;
        if (revival.phase == Phase::kUpdate)
            show(revival.reviveTime - revival.currentTime, revival.reviveTime - revival.deathTime, true);
        if (revival.phase == Phase::kRevived) {
            label_.setText("Rise!");
            bar_.setPercent(1);
        }
    });
}

void ReviveMeter::show(double timeLeft, double totalTime, bool animated) {
    const int seconds = static_cast<int>(timeLeft);
    label_.setText(seconds > 0 || animated ? fmt::format("{:02}m{:02}s", seconds / 60, seconds % 60)
                                           : "Rise!");
    bar_.setPercent(1 - timeLeft / totalTime, animated);
}
