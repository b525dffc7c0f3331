// Screens. One scene is shown at a time; an overlay lies over it and keeps it alive.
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

// Makes a scene: [] { return std::make_unique<ScreenGame>(); }. The class may name its large pictures in a
// static `kPictures`, so that they are read while the way there begins, and the scene's first frame need not
// wait for them.
class Maker {
public:
    Maker() = default;
    template <class Make>
    Maker(Make make) : make_(std::move(make)) {
        using S = typename std::invoke_result_t<Make>::element_type;
        if constexpr (requires { S::kPictures; })
            pictures_ = {std::begin(S::kPictures), std::end(S::kPictures)};
    }

    void readAhead();  // and keeps them until the scene is made
    std::unique_ptr<Scene> operator()() const { return make_(); }
    explicit operator bool() const { return static_cast<bool>(make_); }

private:
    Callback<std::unique_ptr<Scene>()> make_;
    std::vector<std::string> pictures_;
    std::vector<std::shared_ptr<const Texture>> ahead_;
};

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
