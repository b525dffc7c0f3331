// Told around a rewarded video that has a sound of its own.
#pragma once

#include "zblibrary/core/ZBNotification.h"

inline const Notification<> kZBAdsWillStartVideo{"kZBAdsWillStartVideo"};
inline const Notification<> kZBAdsDidStopVideo{"kZBAdsDidStopVideo"};
