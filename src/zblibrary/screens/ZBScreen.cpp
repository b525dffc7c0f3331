#include "zblibrary/screens/ZBScreen.h"

#include <utility>

#include "platform/Errors.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

// As soon as this screen exists, older screens no longer receive the back key. But `onBackKey` is only called
// between the entry and exit of this screen.
ZBScreen::ZBScreen()
    : backKey_(ZBBackKeyListeners::insertBackKeyListener([this] {
          if (state() == State::kAlive) onBackKey();
      })) {
    popups.start();
}

void ZBScreen::onExit() {
    stop();
    popups.stop();
}

void ZBScreen::onBackKey() { ZBBackKeyListeners::confirmExitApp(); }

void ZBScreen::fadeIn(const ScreenFade& fade) {
    content.visible = false;
    pushFade({.initialAlpha = 1,
              .onFadeIn = [this] { content.visible = true; },
              .fadeOutTime = fade.time,
              .color = fade.color});
}

void ZBScreen::fadeOutTo(Scenes::Factory next, const ScreenFade& fade) {
    next.preload();
    Errors::protect([this] { onLeaving(); });  // an exception must not keep the player on this screen
    pushFade({.fadeInTime = fade.time,
              .onFadeIn = [this] { content.visible = false; },
              .fadeOutAlpha = 1,
              .onFadeOut = [next = std::move(next)] { Scenes::change(next); },
              .color = fade.color});
}

// Shows the fade, and makes `content` visible afterwards. `fadeOutTo` has hidden it, but this screen stays if
// no other screen can be created.
void ZBScreen::pushFade(ContentFade::Params fade) {
    popups.pushContentAndStart<ContentFade>(std::move(fade)).whenClosed([this] { content.visible = true; });
}
