#include "game/Popups/PopupBalloonUnlock.h"

#include <fmt/format.h>

#include <utility>

#include "game/Configs/Fanfares.h"
#include "game/Popups/EquipStyles.h"
#include "game/World/ContinentLevelsManager.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

constexpr Size kBalloonBox{155, 220};
constexpr Size kContinentBox{155, 240};

ButtonWidget::Params okButton(Size box, Callback<void()> close) {
    return {.style = EquipStyles::button::Blue,
            .label = "Ok",
            .position = {0, box.height / 2 - 20},
            .onRelease = std::move(close)};
}

}  // namespace

PopupBalloonUnlock::PopupBalloonUnlock(ZBContentStack& stack, const BalloonLevelInfo& balloon)
    : InfoPopup(stack, kBalloonBox, balloon.title) {
    Picture& image = panel.add<Picture>({.image = Sheets::balloonImageSheet, .frame = balloon.imageName});
    image.anchor = {0.5, 1};
    image.y = -20;
    addDivider(-10);
    addLines(balloon.description, 32);
    panel.add<ButtonWidget>(okButton(kBalloonBox, [this] { dismiss(); }));
    alpha = 1;  // skips the fade-in, so that the dark background appears at once
    whenClosed([&stack, continent = balloon.unlockedLevel] {
        stack.pushContentAndStart<PopupContinentUnlock>(continent);
    });
}

PopupContinentUnlock::PopupContinentUnlock(ZBContentStack& stack, int continent)
    : InfoPopup(stack, kContinentBox, "Continent Unlocked!") {
    Image& image = panel.add<Image>(
        {.image = Sheets::levelSelectionImageSheet, .frame = fmt::format("cont{}", continent)});
    image.scaleTo(0.4);
    image.y = -45;
    addDivider(0);
    addLines("You can now travel to", 18);
    addText(EquipStyles::text::BigTitle,
            std::string(ContinentLevelsManager::getLevelForIndex(continent)->level->label), 42);
    addLines("from the World Map.", 66);
    panel.add<ButtonWidget>(okButton(kContinentBox, [this] { dismiss(); }));
    alpha = 1;
}

void PopupContinentUnlock::animateIn(Callback<void()> onDone) {
    InfoPopup::animateIn(std::move(onDone));
    playFanfare(kSFXDigSiteRevealed);
}
