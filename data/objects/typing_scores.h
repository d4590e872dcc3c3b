#pragma once

#include <cstdint>

// Accuracy in whole percent. 100 means a run without an error: whatever is below but would be
// rounded up to it counts as 99.
uint16_t ComputeAccuracy(int16_t keystrokes, int16_t correct);

// Words per minute, a word being five keystrokes. 0 when no time has passed.
uint16_t ComputeWPM(int16_t keystrokes, double seconds);
