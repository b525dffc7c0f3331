// The root of the display tree and its layers, from bottom to top.
#pragma once

#include "platform/Node.h"

namespace Stage {

Group& root();
Group& scenes();   // the scene and its overlays; see Scene.h
Group& top();      // above all scenes and overlays, for example for popups
Group& dialogs();  // above everything; see Dialog.h

}  // namespace Stage
