#pragma once

// Shakes the device once; a desktop can't, and only notes it in the journal.
void vibrateDevice();
