// Shortens one of several texts that stand below each other, as the names of classes in a list, so
// that they can still be told apart.
#pragma once

#include <cstdint>
#include <functional>

#include "framework/foundation/string.h"

class SDrawObj;

// What is too long ends in "...". Where another text begins in the same way, what both share is
// left out instead: of "Mrs. Johnson Period 1" and "Mrs. Johnson Period 2" stay "Mrs. John...1" and
// "Mrs. John...2". `getText` answers each of the `count` texts; this one may be among them.
void FitTextAmong(const SDrawObj& port, SString& text, int32_t maxWidth, int32_t count,
                  const std::function<SString(int32_t)>& getText);
