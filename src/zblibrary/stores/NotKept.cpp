#include "zblibrary/stores/NotKept.h"

#include <utility>

#include "platform/Dialog.h"

void tellThatNothingIsKept() {
    static bool isTold = false;
    if (std::exchange(isTold, true)) return;
    Dialog::show({.title = "Progress can't be saved",
                  .message = "There is no room left on this device, or the game may not write there. You can "
                             "play, but what you reach now may be gone the next time.",
                  .buttons = {"OK"}});
}
