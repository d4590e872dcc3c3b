// What SDL doesn't offer, on displays that speak X11; nothing happens on others.
#pragma once

#include <SDL.h>

namespace host {

bool IsX11();

// From now on a broken connection calls `LoseDisplay`, where the library would end the program.
void WatchConnections();

// For a window that isn't shown yet. SDL's own way waits a tenth of a second for the window to
// change its size, which one that has the right size never does.
void AskForFullScreen(SDL_Window* window);

void RingBell(SDL_Window* window);

}  // namespace host
