// The picture that a phone shows while it starts a program, to go on with while something loads.
#pragma once

#include "platform/Node.h"

// Puts it into the middle of the screen; nothing when there is none for this device.
void addLaunchImage(Group& group);
