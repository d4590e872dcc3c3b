#pragma once

#include <span>

#include "tools/content/wave.h"

// A short sound that nobody says: what it is called in the folder XWV, and how it is made.
struct Effect {
  const char* file;
  double loudness;
  void (*play)(Wave& mix);
};

std::span<const Effect> GetEffects();
