// The image that a phone shows while the game starts. Loading screens show it, too.
#pragma once

#include "platform/Node.h"

// Adds the image at the centre of the screen. Adds nothing if there is no file for this device.
void addLaunchImage(Group& group);
