// What SDL doesn't offer, on displays that speak X11; nothing happens on others.
#pragma once

#include <SDL.h>

#include <span>

namespace host {

bool IsX11();

// From now on a broken connection calls `LoseDisplay`, where the library would end the program.
void WatchConnections();

// For a window that isn't shown yet. SDL's own way waits a tenth of a second for the window to
// change its size, which one that has the right size never does.
void AskForFullScreen(SDL_Window* window);

// SDL tells which modifier keys are held. With Sticky Keys they are let go before the key that they
// are meant for; from now on its event has them all the same.
void FollowStickyKeys();

// Whether Caps Lock is on. SDL counts how often the key is pressed, also where it has another use.
void ReadCapsLock(SDL_Window* window);

// The name of the keyboard's layout, such as "Russian", cut where the room ends. The room stays as
// it is when nobody knows.
void ReadLayoutName(SDL_Window* window, std::span<char> room);

void RingBell(SDL_Window* window);

}  // namespace host
