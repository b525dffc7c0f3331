// Whether this is a build for its developers: some services then say more, or send nothing.
#pragma once

#ifdef NDEBUG
inline bool isDebugBuild = false;
#else
inline bool isDebugBuild = true;
#endif
