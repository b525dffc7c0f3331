// Shows the launch image and a progress bar while a large scene is loaded.
#pragma once

#include <string>

#include "platform/Optional.h"
#include "platform/Scene.h"
#include "platform/Screen.h"

namespace ZBLoadingScreen {

struct Params {
    Optional<Point> bar;     // centre of the bar; default: below the centre of the screen
    double loadTime = 5000;  // ms until the bar is full
    std::string textFont;    // default: the system font
};

// Shows the loading screen for `loadTime`, and then changes the scene. Meanwhile, the large images of the
// scene are loaded in the background. On a desktop, changes the scene immediately.
void gotoSceneWithLoading(Scenes::Factory target, const Params& params = {});

// Shows the loading screen until `hideLoadingScreen` is called. If `gotoSceneWithLoading` has already opened
// one, replaces it and cancels the change of scene.
void showLoadingScreen(const Params& params = {});
void hideLoadingScreen();

}  // namespace ZBLoadingScreen
