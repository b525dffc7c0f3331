#pragma once

#include "zblibrary/ZBLibrary.h"

ZBConfig libraryConfig();
