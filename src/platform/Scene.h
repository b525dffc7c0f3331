// Scenes are the screens of the game. One scene is shown at a time. An overlay is a second scene above it;
// the scene below isn't destroyed.
#pragma once

#include <iterator>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Texture.h"

class Scene : public Group {
public:
    virtual void onEnter() {}  // called when the scene is shown; for an overlay, after it has slid in
    virtual void onExit() {}   // called before the scene is removed, but not when the game quits
    virtual void onOverlayBegan() {}
    virtual void onOverlayEnded() {}

    std::string_view kind() const override { return "scene"; }
};

namespace Scenes {

enum class Effect { kNone, kSlideUp, kSlideDown };

struct Transition {
    Effect effect = Effect::kNone;
    double time = 400;  // ms
};

// Creates a scene, for example with [] { return std::make_unique<ScreenGame>(); }. If the class lists its
// large pictures in a static `kPictures`, `preload` loads them in the background, so that the first frame
// of the scene doesn't wait for them.
class Factory {
public:
    Factory() = default;
    template <class Make>
    Factory(Make make) : make_(std::move(make)) {
        using S = typename std::invoke_result_t<Make>::element_type;
        if constexpr (requires { S::kPictures; })
            pictures_ = {std::begin(S::kPictures), std::end(S::kPictures)};
    }

    void preload();  // starts loading the pictures, and keeps them until the scene is created
    std::unique_ptr<Scene> operator()() const { return make_(); }
    explicit operator bool() const { return static_cast<bool>(make_); }

private:
    Callback<std::unique_ptr<Scene>()> make_;
    std::vector<std::string> pictures_;
    std::vector<std::shared_ptr<const Texture>> preloaded_;
};

// Changes the scene at the end of the frame: creates the next scene, calls `onExit` of the old scene and
// removes it, then calls `onEnter` of the next scene. Does nothing if called in `onExit` of the old scene.
void change(Factory factory);

// Shows an overlay above the scene at the end of the frame. Removes the earlier overlay, if there is one.
void showOverlayFrom(Factory overlay, Transition transition);

// Sets the scene that is shown if the next scene can't be created. The player also sees an error message.
// Without a fallback, the current scene stays.
void setFallback(Factory fallback);

void hideOverlay(Transition transition = {});

Scene* current();
Scene* overlay();

template <class S, class... Args>
void goTo(Args... args) {
    change([args...] { return std::make_unique<S>(args...); });
}

template <class S, class... Args>
void showOverlay(Transition transition, Args... args) {
    showOverlayFrom([args...] { return std::make_unique<S>(args...); }, transition);
}

}  // namespace Scenes
