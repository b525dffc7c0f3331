#include "zblibrary/screens/InputBlocker.h"

#include "platform/Touch.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/screens/ZBTouchLocker.h"

InputBlocker::InputBlocker() : backKey_(ZBBackKeyListeners::insertBackKeyListener([] {})) {
    ZBTouchLocker::lockGlobalTouch(*this);
    Touches::cancelAll();  // a finger may still be holding a button that is now covered
}
