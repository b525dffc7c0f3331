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

Ref<Scene> scene;
Ref<Scene> cover;
Tween sliding;  // of the overlay
Maker next;     // requested scene; the last request wins
Maker home;
bool isLeaving = false;

void leave(Ref<Scene>& which) {
    if (!which) return;
    Errors::protect([&] { which->onExit(); });
    if (which) Errors::protect([&] { which->remove(); });
    which = {};
}

Ref<Scene> make(const Maker& maker) {
    Ref<Scene> made;
    Texture::tryLostAgain();
    Errors::protect("making the scene", [&] { made = Stage::scenes().insert(maker()); });
    return made;
}

void enter(Ref<Scene> which) {
    if (which) Journal::note("scene " + which->name);
    if (which) Errors::protect([&] { which->onEnter(); });
}

void replaceWith(Ref<Scene> made) {
    isLeaving = true;
    leave(cover);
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
    cover->goesOn = true;
    sliding = Tween::to(*cover,
                        {.y = y, .time = time, .easing = std::move(easing), .onComplete = std::move(onEnd)});
}

double distance(Effect effect) {
    const double height = Screen::geometry().visible.height;
    return effect == Effect::kNone ? 0 : effect == Effect::kSlideUp ? height : -height;
}

}  // namespace

void Maker::readAhead() {
    for (const std::string& picture : pictures_) {
        ahead_.push_back(Texture::load(picture));
        ahead_.back()->readAhead();
    }
}

void change(Maker maker) {
    if (isLeaving || std::exchange(next, std::move(maker))) return;
    Frame::atEnd([] {
        if (const auto made = make(std::exchange(next, {}))) return replaceWith(made);
        apologise();
        if (const auto made = home ? make(home) : Ref<Scene>{}) replaceWith(made);
    });
}

void setHome(Maker maker) { home = std::move(maker); }

void coverWith(Maker overlay, Change how) {
    Frame::atEnd([overlay = std::move(overlay), how] {
        const auto made = make(overlay);
        if (!made) return apologise();
        const bool isFirst = !cover;
        leave(cover);
        cover = made;
        if (scene && isFirst) Errors::protect([] { scene->onOverlayBegan(); });
        if (how.effect == Effect::kNone || !cover) return enter(cover);
        cover->y += distance(how.effect);
        slide(0, how.time, Easing::outQuad, [] {
            cover->goesOn = false;
            enter(cover);
        });
    });
}

void uncover(Change how) {
    Frame::atEnd([how] {
        if (!cover) return;
        const auto end = [] {
            leave(cover);
            if (scene) Errors::protect([] { scene->onOverlayEnded(); });
        };
        if (how.effect == Effect::kNone) return end();
        slide(-distance(how.effect), how.time, Easing::inQuad, end);
    });
}

Scene* current() { return scene.get(); }
Scene* overlay() { return cover.get(); }

}  // namespace Scenes
