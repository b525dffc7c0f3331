// The root of the display tree and its layers, from bottom to top.
#pragma once

#include "platform/Node.h"

namespace Stage {

Group& root();
Group& scenes();   // the scene and its overlay; see Scene.h
Group& top();      // above the scene and its overlay, for example for text inputs
Group& dialogs();  // above everything; see Dialog.h

}  // namespace Stage
