// Sent when an ad with sound starts and stops. Some ad networks never report the end.
#pragma once

#include "zblibrary/core/ZBNotification.h"

inline const Notification<> kZBAdsWillStartVideo{"kZBAdsWillStartVideo"};
inline const Notification<> kZBAdsDidStopVideo{"kZBAdsDidStopVideo"};

// Sent when a full-screen ad closes, even if the end of its sound was never reported.
inline const Notification<> kZBInterstitialClosedEvent{"closedInterstitial"};
