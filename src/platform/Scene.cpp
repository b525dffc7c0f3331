#include "platform/Scene.h"

#include <utility>

#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/Tween.h"

namespace Scenes {

namespace {

WeakRef<Scene> scene;
WeakRef<Scene> currentOverlay;
Tween sliding;  // of the overlay
Factory next;   // requested scene; the last request wins
Factory home;
bool isLeaving = false;

void leave(WeakRef<Scene>& which) {
    if (!which) return;
    Errors::protect([&] { which->onExit(); });
    if (which) Errors::protect([&] { which->remove(); });
    which = {};
}

WeakRef<Scene> make(const Factory& maker) {
    WeakRef<Scene> made;
    Texture::reloadMissing();
    Errors::protect("making the scene", [&] { made = Stage::scenes().insert(maker()); });
    return made;
}

void enter(WeakRef<Scene> which) {
    if (which) Journal::note("scene " + which->name);
    if (which) Errors::protect([&] { which->onEnter(); });
}

void replaceWith(WeakRef<Scene> made) {
    isLeaving = true;
    leave(currentOverlay);
    leave(scene);
    isLeaving = false;
    scene = made;
    enter(scene);
}

void apologise() {
    Dialog::show({.title = "Something went wrong",
                  .message = "The next screen can't be shown. Please try again.",
                  .buttons = {"Ok"},
                  .onClose = [](int) {
                      if (!scene && home) change(home);
                  }});
}

// Continues even if the game pauses or cancels all tweens, because the player waits for it.
void slide(double y, double time, Easing::Curve easing, Callback<void()> onEnd) {
    currentOverlay->ignoresPauseAll = true;
    sliding = Tween::to(*currentOverlay,
                        {.y = y, .time = time, .easing = std::move(easing), .onComplete = std::move(onEnd)});
}

double distance(Effect effect) {
    const double height = Screen::geometry().visible.height;
    return effect == Effect::kNone ? 0 : effect == Effect::kSlideUp ? height : -height;
}

}  // namespace

void Factory::preload() {
    for (const std::string& picture : pictures_) {
        preloaded_.push_back(Texture::load(picture));
        preloaded_.back()->preload();
    }
}

void change(Factory maker) {
    if (isLeaving || std::exchange(next, std::move(maker))) return;
    Frame::atEnd([] {
        if (const auto made = make(std::exchange(next, {}))) return replaceWith(made);
        apologise();
        if (const auto made = home ? make(home) : WeakRef<Scene>{}) replaceWith(made);
    });
}

void setFallback(Factory maker) { home = std::move(maker); }

void showOverlayFrom(Factory overlay, Transition how) {
    Frame::atEnd([overlay = std::move(overlay), how] {
        const auto made = make(overlay);
        if (!made) return apologise();
        const bool isFirst = !currentOverlay;
        leave(currentOverlay);
        currentOverlay = made;
        if (scene && isFirst) Errors::protect([] { scene->onOverlayBegan(); });
        if (how.effect == Effect::kNone || !currentOverlay) return enter(currentOverlay);
        currentOverlay->y += distance(how.effect);
        slide(0, how.time, Easing::outQuad, [] {
            currentOverlay->ignoresPauseAll = false;
            enter(currentOverlay);
        });
    });
}

void hideOverlay(Transition how) {
    Frame::atEnd([how] {
        if (!currentOverlay) return;
        const auto end = [] {
            leave(currentOverlay);
            if (scene) Errors::protect([] { scene->onOverlayEnded(); });
        };
        if (how.effect == Effect::kNone) return end();
        slide(-distance(how.effect), how.time, Easing::inQuad, end);
    });
}

Scene* current() { return scene.get(); }
Scene* overlay() { return currentOverlay.get(); }

}  // namespace Scenes
