// True in debug builds. Some services then work differently: for example, they log more or don't send data.
// Tests can change the value.
#pragma once

#ifdef NDEBUG
inline bool isDebugBuild = false;
#else
inline bool isDebugBuild = true;
#endif
