#pragma once

#include <cstdint>

// Packs a version into the upper half of a word, a digit in four bits: "12.34" is 0x12340000. A
// single digit behind the point counts as the last one, so "0.1" and "0.01" are both 0x00010000.
// Answers 0 for a text that doesn't begin with a digit.
uint32_t ParseBcdVersion(const char* text);
