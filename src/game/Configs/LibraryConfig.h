// Everything that the library's services must know of this game.
#pragma once

#include "zblibrary/ZBLibrary.h"

ZBConfig libraryConfig();
