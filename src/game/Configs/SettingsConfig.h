#pragma once

#include "platform/Json.h"

Json settingsDefaults();
