#include "game/Screens/ScreenTutorial/ScreenTutorial.h"

#include <fmt/format.h>

#include <utility>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "platform/Screen.h"
#include "zblibrary/screens/ContentFade.h"
#include "zblibrary/screens/ZBTouchLocker.h"

namespace {
constexpr int kPageCount = 7;
const BackgroundStyle kPageBackground{colorFromBytes(43, 28, 74)};  // beside the pages on wide screens
}  // namespace

ScreenTutorial::ScreenTutorial(Callback<void()> callback) : callback_(std::move(callback)) {
    name = "ScreenTutorial";
    content.insert(newBackground(kPageBackground));
    showNextPage();
    content.visible = false;
    popups.pushContentAndStart<ContentFade>(
        {.fadeInTime = 200, .onFadeIn = [this] { content.visible = true; }, .fadeOutTime = 200});
}

void ScreenTutorial::onStart() {
    onTouch = [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kEnded) {
            ZBAudio::playSound(kSFXButtonGeneric);
            showNextPage();
        }
        return true;
    };
}

void ScreenTutorial::onBackKey() {
    ZBAudio::playSound(kSFXButtonOut);
    close();
}

void ScreenTutorial::showNextPage() {
    if (++page_ <= kPageCount) {
        if (picture_) picture_->remove();
        picture_ = content.add<Image>(
            {.image = fmt::format("assets/ScreenTutorial/tutorial{}.jpg", page_), .size = {568, 384}});
        picture_->moveTo(Screen::geometry().visible.center());
        return;
    }
    ZBTouchLocker::lockLocalTouch(content, 4);
    callback_ ? callback_() : close();
}

void ScreenTutorial::close() {
    popups.pushContentAndStart<ContentFade>({.fadeInTime = 200,
                                             .onFadeIn = [this] { content.visible = false; },
                                             .fadeOutTime = 200,
                                             .onFadeOut = [] { Scenes::hideOverlay(); }});
}
