#include "platform/Scene.h"

#include <utility>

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
Maker next;  // the latest wish wins

void leave(Ref<Scene>& which) {
    if (!which) return;
    Errors::protect([&] { which->onExit(); });
    if (which) which->remove();
    which = {};
}

Ref<Scene> make(const Maker& maker) {
    Ref<Scene> made;
    Errors::protect("making the scene", [&] { made = Stage::scenes().insert(maker()); });
    return made;
}

void enter(Ref<Scene> which) {
    if (which) Journal::note("scene " + which->name);
    if (which) Errors::protect([&] { which->onEnter(); });
}

double distance(Effect effect) {
    const double height = Screen::geometry().visible.height;
    return effect == Effect::kNone ? 0 : effect == Effect::kSlideUp ? height : -height;
}

}  // namespace

void change(Maker maker) {
    if (!std::exchange(next, std::move(maker)))
        Frame::atEnd([] {
            leave(cover);
            leave(scene);
            scene = make(std::exchange(next, {}));
            enter(scene);
        });
}

void coverWith(Maker overlay, Change how) {
    Frame::atEnd([overlay = std::move(overlay), how] {
        leave(cover);
        cover = make(overlay);
        if (!cover) return;
        if (scene) Errors::protect([] { scene->onOverlayBegan(); });
        if (how.effect == Effect::kNone || !cover) return enter(cover);
        cover->y += distance(how.effect);
        Tween::to(*cover,
                  {.y = 0, .time = how.time, .easing = Easing::outQuad, .onComplete = [] { enter(cover); }})
            .detach();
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
        Tween::to(*cover,
                  {.y = -distance(how.effect), .time = how.time, .easing = Easing::inQuad, .onComplete = end})
            .detach();
    });
}

Scene* current() { return scene.get(); }
Scene* overlay() { return cover.get(); }

}  // namespace Scenes
