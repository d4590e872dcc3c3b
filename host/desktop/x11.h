// What SDL doesn't offer, on displays that speak X11; nothing happens on others.
#pragma once

#include <SDL.h>

namespace host {

// The display's library ends the program on the spot when the display goes away, and with it the
// work of whoever sits there. After this call it only says so.
void KeepRunningWithoutDisplay(SDL_Window* window);
bool IsDisplayLost();

void RingBell(SDL_Window* window);

}  // namespace host
