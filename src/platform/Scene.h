// Screens. One scene is shown at a time; an overlay lies over it and keeps it alive.
#pragma once

#include <functional>
#include <memory>

#include "platform/Node.h"

class Scene : public Group {
public:
    virtual void onEnter() {}  // fully on the screen
    virtual void onExit() {}   // about to go; what must be saved is saved here
    virtual void onOverlayBegan() {}
    virtual void onOverlayEnded() {}

    std::string_view kind() const override { return "scene"; }
};

namespace Scenes {

enum class Effect { kNone, kSlideUp, kSlideDown };

struct Change {
    Effect effect = Effect::kNone;
    double time = 400;  // ms
};

using Maker = std::function<std::unique_ptr<Scene>()>;

// Everything changes between frames: the old scene exits and is gone before the new one is created.
void change(Maker next);
void coverWith(Maker overlay, Change change);
void uncover(Change change = {});

Scene* current();
Scene* overlay();

template <class S, class... Args>
void goTo(Args... args) {
    change([args...] { return std::make_unique<S>(args...); });
}

template <class S, class... Args>
void showOverlay(Change how, Args... args) {
    coverWith([args...] { return std::make_unique<S>(args...); }, how);
}

}  // namespace Scenes
