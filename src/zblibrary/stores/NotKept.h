// When nothing can be saved: a full disk, or a folder in which the program may not write.
#pragma once

// Tells the player, once in a run, that he can play but that his progress will be lost.
void tellThatNothingIsKept();
