// Screens. One scene is shown at a time; an overlay lies over it and keeps it alive.
#pragma once

#include <memory>

#include "platform/Callback.h"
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

using Maker = Callback<std::unique_ptr<Scene>()>;

// Everything changes between frames. The next scene is made first; then the old one exits and goes, and the
// next one is entered. What a scene still wishes while it exits comes too late.
void change(Maker next);
void coverWith(Maker overlay, Change change);

// Where the player stands, with a message, when a scene can't be made: at the title, say. Without a home he
// stays where he is.
void setHome(Maker home);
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
