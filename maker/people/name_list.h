#pragma once

#include <vector>

#include "framework/foundation/string.h"

// Names within a sentence: "Ann Lee, Bo Ray and 12 more", if two are the most that it can take.
SString ListNames(const std::vector<SString>& names, size_t most);
