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
Tween overlayTween;
Factory requestedScene;  // from the last call of `change`; replaces earlier requests
Factory fallback;
bool isLeaving = false;

void exitAndRemove(WeakRef<Scene>& target) {
    if (!target) return;
    Errors::protect([&] { target->onExit(); });
    if (target) Errors::protect([&] { target->remove(); });
    target = {};
}

WeakRef<Scene> create(const Factory& factory) {
    WeakRef<Scene> created;
    Texture::reloadMissing();
    Errors::protect("creating the scene", [&] { created = Stage::scenes().insert(factory()); });
    return created;
}

void enter(WeakRef<Scene> target) {
    if (target) Journal::note("scene " + target->name);
    if (target) Errors::protect([&] { target->onEnter(); });
}

void replaceWith(WeakRef<Scene> created) {
    isLeaving = true;
    exitAndRemove(currentOverlay);
    exitAndRemove(scene);
    isLeaving = false;
    scene = created;
    enter(scene);
}

void showLoadError() {
    Dialog::show({.title = "Something went wrong",
                  .message = "The next screen can't be shown. Please try again.",
                  .buttons = {"Ok"},
                  .onClose = [](int) {
                      if (!scene && fallback) change(fallback);
                  }});
}

// Moves the overlay to `y`. The movement continues even if the game pauses or cancels all tweens, because the
// player waits for the overlay.
void slide(double y, double time, Easing::Curve easing, Callback<void()> onEnd) {
    currentOverlay->ignoresPauseAll = true;
    overlayTween = Tween::to(
        *currentOverlay, {.y = y, .time = time, .easing = std::move(easing), .onComplete = std::move(onEnd)});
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

void change(Factory factory) {
    if (isLeaving || std::exchange(requestedScene, std::move(factory))) return;
    Frame::atEnd([] {
        if (const auto created = create(std::exchange(requestedScene, {}))) return replaceWith(created);
        showLoadError();
        if (const auto created = fallback ? create(fallback) : WeakRef<Scene>{}) replaceWith(created);
    });
}

void setFallback(Factory factory) { fallback = std::move(factory); }

void showOverlayFrom(Factory overlay, Transition transition) {
    Frame::atEnd([overlay = std::move(overlay), transition] {
        const auto created = create(overlay);
        if (!created) return showLoadError();
        const bool hadNoOverlay = !currentOverlay;
        exitAndRemove(currentOverlay);
        currentOverlay = created;
        if (scene && hadNoOverlay) Errors::protect([] { scene->onOverlayBegan(); });
        if (transition.effect == Effect::kNone || !currentOverlay) return enter(currentOverlay);
        currentOverlay->y += distance(transition.effect);
        slide(0, transition.time, Easing::outQuad, [] {
            currentOverlay->ignoresPauseAll = false;
            enter(currentOverlay);
        });
    });
}

void hideOverlay(Transition transition) {
    Frame::atEnd([transition] {
        if (!currentOverlay) return;
        const auto finish = [] {
            exitAndRemove(currentOverlay);
            if (scene) Errors::protect([] { scene->onOverlayEnded(); });
        };
        if (transition.effect == Effect::kNone) return finish();
        slide(-distance(transition.effect), transition.time, Easing::inQuad, finish);
    });
}

Scene* current() { return scene.get(); }
Scene* overlay() { return currentOverlay.get(); }

}  // namespace Scenes
