#include "host/desktop/x11.h"

#include <SDL_syswm.h>
#include <X11/XKBlib.h>
#include <dlfcn.h>

#include <cstdio>
#include <string_view>
#include <utility>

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

// Sees every event before it is queued. That of the display comes right before SDL's own, which
// takes over the present state of the modifiers.
int TakeModifiers(void*, SDL_Event* event) {
  if (event->type != SDL_SYSWMEVENT) return 1;
  static int sticky = KMOD_NONE;  // the keys that SDL was made to take for held
  const XEvent& told = event->syswm.msg->msg.x11.event;
  const bool isKey = told.type == KeyPress || told.type == KeyRelease;
  const bool isButton = told.type == ButtonPress || told.type == ButtonRelease;
  if (!isKey && !isButton) return 0;
  const unsigned state = isKey ? told.xkey.state : told.xbutton.state;

  constexpr struct {
    unsigned mask;
    int either, left;
  } kModifiers[] = {{ShiftMask, KMOD_SHIFT, KMOD_LSHIFT},
                    {ControlMask, KMOD_CTRL, KMOD_LCTRL},
                    {Mod1Mask, KMOD_ALT, KMOD_LALT}};
  const int held = SDL_GetModState() & ~std::exchange(sticky, KMOD_NONE);
  for (const auto& [mask, either, left] : kModifiers) {
    if ((state & mask) && !(held & either)) sticky |= left;
  }
  SDL_SetModState(static_cast<SDL_Keymod>(held | sticky));
  return 0;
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

void FollowStickyKeys() {
  if (!IsX11()) return;
  SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
  SDL_SetEventFilter(TakeModifiers, nullptr);
}

void ReadCapsLock(SDL_Window* window) {
  SDL_SysWMinfo info;
  if (!FindHandles(window, &info)) return;
  XkbStateRec state{};
  XLIB(XkbGetState)(info.info.x11.display, XkbUseCoreKbd, &state);
  const int others = SDL_GetModState() & ~KMOD_CAPS;
  SDL_SetModState(
      static_cast<SDL_Keymod>(state.locked_mods & LockMask ? others | KMOD_CAPS : others));
}

void ReadLayoutName(SDL_Window* window, std::span<char> room) {
  SDL_SysWMinfo info;
  if (!FindHandles(window, &info)) return;
  Display* const display = info.info.x11.display;
  XkbStateRec state{};
  XLIB(XkbGetState)(display, XkbUseCoreKbd, &state);
  XkbDescPtr keyboard = XLIB(XkbAllocKeyboard)();
  if (!keyboard) return;
  XLIB(XkbGetNames)(display, XkbGroupNamesMask, keyboard);
  const Atom group = keyboard->names ? keyboard->names->groups[state.group] : None;
  if (char* const name = group ? XLIB(XGetAtomName)(display, group) : nullptr) {
    std::snprintf(room.data(), room.size(), "%s", name);
    XLIB(XFree)(name);
  }
  XLIB(XkbFreeKeyboard)(keyboard, 0, True);
}

void RingBell(SDL_Window* window) {
  SDL_SysWMinfo info;
  if (FindHandles(window, &info)) XLIB(XBell)(info.info.x11.display, 0);
}

}  // namespace host
