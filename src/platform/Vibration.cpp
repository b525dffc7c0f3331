#include "platform/Vibration.h"

#include "platform/Journal.h"

void vibrateDevice() { Journal::note("vibration"); }
