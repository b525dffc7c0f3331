// The root of the display tree and its layers, from bottom to top.
#pragma once

#include "platform/Node.h"

namespace Stage {

Group& root();
Group& scenes();   // the scene and its overlays; see Scene.h
Group& top();      // above every scene and overlay
Group& dialogs();  // above everything; see Dialog.h

}  // namespace Stage
