#include "game/Screens/ScreenTutorial/ScreenTutorial.h"

#include <fmt/format.h>

#include <utility>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ContentFade.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "platform/Screen.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/life/ZBTouchLocker.h"

namespace {
constexpr int kPages = 7;
}

ScreenTutorial::ScreenTutorial(std::function<void()> callback)
    : callback_(std::move(callback)), content_(add<Group>()), contentStack_(add<ZBContentStack>()) {
    name = "ScreenTutorial";
    content_.insert(newBackground(GeneralStylesheet::background::Overlay))
        .moveTo(Screen::geometry().visible.center());
    showNextPage();
    contentStack_.start();
    content_.visible = false;
    contentStack_.pushContentAndStart<ContentFade>(
        {.fadeInTime = 200, .onFadeIn = [this] { content_.visible = true; }, .fadeOutTime = 200});
}

void ScreenTutorial::onEnter() {
    onTouch = [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kEnded) {
            ZBAudio::playSound(kSFXButtonGeneric);
            showNextPage();
        }
        return true;
    };
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([this] { close(); });
}

void ScreenTutorial::showNextPage() {
    if (++page_ <= kPages) {
        if (picture_) picture_->remove();
        picture_ = content_.add<Image>(
            {.image = fmt::format("assets/ScreenTutorial/tutorial{}.jpg", page_), .size = {568, 384}});
        picture_->moveTo(Screen::geometry().visible.center());
        return;
    }
    ZBTouchLocker::lockLocalTouch(content_, 4);
    callback_ ? callback_() : close();
}

void ScreenTutorial::close() {
    contentStack_.pushContentAndStart<ContentFade>({.fadeInTime = 200,
                                                    .onFadeIn = [this] { content_.visible = false; },
                                                    .fadeOutTime = 200,
                                                    .onFadeOut = [] { Scenes::uncover(); }});
}
