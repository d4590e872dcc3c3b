#include "host/desktop/x11.h"

#include <SDL_syswm.h>
#include <dlfcn.h>

namespace host {
namespace {

bool displayLost = false;

// Calls `use` with the display and a function of the library that SDL has loaded, so that we need
// not link to it.
template <typename Function, typename Use>
void WithFunction(SDL_Window* window, const char* name, Use use) {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
  void* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
  if (!library) return;
  if (auto* function = reinterpret_cast<Function*>(dlsym(library, name))) {
    use(function, info.info.x11.display);
  }
  dlclose(library);
}

}  // namespace

void KeepRunningWithoutDisplay(SDL_Window* window) {
  // Two handlers end the program, one after the other.
  WithFunction<decltype(XSetIOErrorHandler)>(window, "XSetIOErrorHandler", [](auto* set, Display*) {
    set([](Display*) {
      displayLost = true;
      return 0;
    });
  });
  WithFunction<decltype(XSetIOErrorExitHandler)>(window, "XSetIOErrorExitHandler",
                                                 [](auto* set, Display* display) {
                                                   set(
                                                       display, [](Display*, void*) {}, nullptr);
                                                 });
}

bool IsDisplayLost() { return displayLost; }

void RingBell(SDL_Window* window) {
  WithFunction<decltype(XBell)>(window, "XBell",
                                [](auto* ring, Display* display) { ring(display, 0); });
}

}  // namespace host
