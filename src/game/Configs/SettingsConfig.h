// What a setting reads as before it is first written.
#pragma once

#include "platform/Json.h"

Json settingsDefaults();
