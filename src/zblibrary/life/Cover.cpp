#include "zblibrary/life/Cover.h"

#include "platform/Touch.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/life/ZBTouchLocker.h"

Cover::Cover() : backKey_(ZBBackKeyListeners::insertBackKeyListener([] {})) {
    ZBTouchLocker::lockGlobalTouch(*this);
    Touches::cancelAll();  // a finger that is down beneath must not go on there
}
