// kZBAdsWillStartVideo is sent when an ad with sound starts, and kZBAdsDidStopVideo when it stops. But some
// ad networks never report the end of an ad.
#pragma once

#include "zblibrary/core/ZBNotification.h"

inline const Notification<> kZBAdsWillStartVideo{"kZBAdsWillStartVideo"};
inline const Notification<> kZBAdsDidStopVideo{"kZBAdsDidStopVideo"};

// Sent when a full-screen ad closes, even if kZBAdsDidStopVideo was never sent. Not sent for rewarded videos.
inline const Notification<> kZBInterstitialClosedEvent{"closedInterstitial"};
