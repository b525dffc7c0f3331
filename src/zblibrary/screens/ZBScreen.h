// Base class of all screens. A screen has a content with popups above it, and handles the back key. Its
// timers, tweens and subscriptions run from its entry to its exit.
//
//     class Title : public ZBScreen {
//         void onStart() override {
//             content.insert(newBackground({Color{.5f, .8f, .95f}}));
//             timers.start({.duration = 700, .count = kEndlessCount, .onTick = [this] { dropPebble(); }});
//         }
//     };
//
//     Scenes::goTo<Title>();
#pragma once

#include "platform/Scene.h"
#include "zblibrary/screens/ContentFade.h"
#include "zblibrary/screens/ZBContentStack.h"

// For `fadeIn` and `fadeOutTo`. By default, the screen fades in from black, or out to black.
struct ScreenFade {
    double time = 200;  // ms
    Color color{0, 0, 0, 1};
};

// In its constructor or in `onStart`, a screen adds nodes to `content`, and can push popups to `popups`.
class ZBScreen : public Scene, public ZBGameObject {
public:
    ZBScreen();

    void onEnter() override { start(); }
    void onExit() override;

protected:
    // Called if the back key is pressed while no popup is open. Default: asks the player whether to quit.
    virtual void onBackKey();

    // Shows the screen with a fade. Call this in the constructor. `popups` contains the fade until it ends.
    void fadeIn(const ScreenFade& fade = {});

    // Fades out, and then changes to the next screen. The next screen is created before this one exits.
    void fadeOutTo(Scenes::Factory next, const ScreenFade& fade = {});
    virtual void onLeaving() {}  // called by `fadeOutTo`, before the fade

    Group& content = add<Group>();
    ZBContentStack& popups = add<ZBContentStack>();

private:
    void pushFade(ContentFade::Params fade);

    Subscription backKey_;
};
