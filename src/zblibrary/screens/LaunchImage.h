// The image that a phone shows while the game starts. Loading screens continue to show it.
#pragma once

#include "platform/Node.h"

// Adds the image at the centre of the screen. Adds nothing if there is no file for this device.
void addLaunchImage(Group& group);
