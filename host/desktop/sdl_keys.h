// The keyboard as SDL tells it, in the program's own terms.
#pragma once

#include <SDL.h>

#include "host/desktop/event.h"

namespace host {

Key KeyOf(const SDL_Keysym& key);

uint16_t ModifiersOf(uint16_t sdlModifiers);

}  // namespace host
