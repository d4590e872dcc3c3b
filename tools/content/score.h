#pragma once

#include <string>

#include "tools/content/wave.h"

class Builder;

// Plays a piece of music that is written in a source file; see content/sounds/theme.txt for the
// form. It goes over from its end to its beginning without a seam.
Wave PlayScore(Builder& builder, const std::string& source);
