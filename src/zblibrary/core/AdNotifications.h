// Told around an ad that has a sound of its own.
#pragma once

#include "zblibrary/core/ZBNotification.h"

inline const Notification<> kZBAdsWillStartVideo{"kZBAdsWillStartVideo"};
inline const Notification<> kZBAdsDidStopVideo{"kZBAdsDidStopVideo"};

// Whenever a full-screen ad has closed, also one whose sound has never been said to stop.
inline const Notification<> kZBInterstitialClosedEvent{"closedInterstitial"};
