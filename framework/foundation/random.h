// Random numbers, good enough for games: whole numbers come out of 15 random bits, so draw from
// ranges far below 32,768 values. The clock seeds them at the first draw and at every thousandth
// draw after it.
#pragma once

#include <cstdint>

// From low to high, both included; high is at least low.
int32_t RandomInRange(int32_t low, int32_t high);
// From 0 to 1, both included.
double RandomUnit();

// For tests: the next thousand draws are always the same.
void SeedRandom(uint32_t seed);
