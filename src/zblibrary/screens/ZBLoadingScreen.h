// Covers the screen of a phone with its launch image and a bar that fills, before a scene that takes a while.
#pragma once

#include <string>

#include "platform/Optional.h"
#include "platform/Scene.h"
#include "platform/Screen.h"

namespace ZBLoadingScreen {

struct Params {
    Optional<Point> bar;     // its centre; left out: below the middle of the screen
    double loadTime = 5000;  // ms until it is full
    std::string textFont;    // left out: the system's own
};

// Changes the scene when the bar is full, and reads its pictures meanwhile; on anything but a phone, at once.
void gotoSceneWithLoading(Scenes::Factory target, const Params& params = {});

// Stays until it is hidden. One that is shown already gives way, and with it the scene it would have led to.
void showLoadingScreen(const Params& params = {});
void hideLoadingScreen();

}  // namespace ZBLoadingScreen
