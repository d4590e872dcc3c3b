#include "host/desktop/x11.h"

#include <SDL_syswm.h>
#include <dlfcn.h>

#include <string_view>

#include "host/desktop/display_loss.h"

namespace host {
namespace {

// A function of the library that SDL has loaded, so that we need not link to it.
#define XLIB(name) reinterpret_cast<decltype(name)*>(FindFunction(#name))

void* FindFunction(const char* name) {
  static void* const library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
  return dlsym(library, name);
}

// False on other displays.
bool FindHandles(SDL_Window* window, SDL_SysWMinfo* info) {
  SDL_VERSION(&info->version);
  return IsX11() && SDL_GetWindowWMInfo(window, info);
}

}  // namespace

bool IsX11() { return SDL_GetCurrentVideoDriver() == std::string_view("x11"); }

void WatchConnections() {
  if (!IsX11()) return;
  XLIB(XSetIOErrorHandler)
  ([](Display*) {
    LoseDisplay();
    return 0;
  });
}

void AskForFullScreen(SDL_Window* window) {
  SDL_SysWMinfo info;
  if (!FindHandles(window, &info)) return;
  Display* const display = info.info.x11.display;
  const Atom state = XLIB(XInternAtom)(display, "_NET_WM_STATE", False);
  const Atom fullScreen = XLIB(XInternAtom)(display, "_NET_WM_STATE_FULLSCREEN", False);
  XLIB(XChangeProperty)
  (display, info.info.x11.window, state, XA_ATOM, 32, PropModeReplace,
   reinterpret_cast<const unsigned char*>(&fullScreen), 1);
}

void RingBell(SDL_Window* window) {
  SDL_SysWMinfo info;
  if (FindHandles(window, &info)) XLIB(XBell)(info.info.x11.display, 0);
}

}  // namespace host
