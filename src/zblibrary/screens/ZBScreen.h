// A screen: what it shows, the popups over it, and the back key. It lives from its entry to its exit, and so
// do its timers, its tweens and what it listens to.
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

// A cover of one colour that comes or goes.
struct ScreenFade {
    double time = 200;  // ms
    Color color{0, 0, 0, 1};
};

// Build it in the constructor or in onStart. Popups can be pushed at once.
class ZBScreen : public Scene, public ZBGameObject {
public:
    ZBScreen();

    void onEnter() override { start(); }
    void onExit() override;

protected:
    // Pressed while no popup is open; left out, the player is asked whether to quit.
    virtual void onBackKey();

    // How it appears, in its constructor, and how it leads on. The next screen is made before this one exits.
    // The cover lies on `popups`, which aren't empty as long as it is there.
    void fadeIn(const ScreenFade& fade = {});
    void fadeOutTo(Scenes::Factory next, const ScreenFade& fade = {});
    virtual void onLeaving() {}  // the cover begins to come

    Group& content = add<Group>();
    ZBContentStack& popups = add<ZBContentStack>();

private:
    void pushFade(ContentFade::Params fade);

    Subscription backKey_;
};
