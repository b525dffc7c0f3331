#include "zblibrary/screens/ZBScreen.h"

#include <utility>

#include "platform/Errors.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

// The key is kept from the screen below as soon as this one is there, but answered only while it lives.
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
    Errors::protect([this] { onLeaving(); });  // or the player would never get away
    pushFade({.fadeInTime = fade.time,
              .onFadeIn = [this] { content.visible = false; },
              .fadeOutAlpha = 1,
              .onFadeOut = [next = std::move(next)] { Scenes::change(next); },
              .color = fade.color});
}

// Whatever became of it, the next screen or an error: none is left empty.
void ZBScreen::pushFade(ContentFade::Params fade) {
    popups.pushContentAndStart<ContentFade>(std::move(fade)).whenClosed([this] { content.visible = true; });
}
