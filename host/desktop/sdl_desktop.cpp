#include "host/desktop/sdl_desktop.h"

#include <signal.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <utility>

#include "host/base/clock.h"
#include "host/base/text.h"
#include "host/desktop/display_loss.h"
#include "host/desktop/keys.h"
#include "host/desktop/message_box.h"
#include "host/desktop/sdl_keys.h"
#include "host/desktop/x11.h"

namespace host {
namespace {

// How long the program may sleep before it looks for signals and for other starts of itself.
constexpr int64_t kLongestSleep = 200;  // ms

// What a frame adds to a window at most, in pixels of the display.
constexpr int kFrameWidth = 10;
constexpr int kFrameHeight = 40;

volatile sig_atomic_t sessionEnds = 0;

void CatchSignals() {
  struct sigaction action {};
  action.sa_handler = [](int) { sessionEnds = 1; };
  for (const int number : {SIGTERM, SIGHUP, SIGINT}) sigaction(number, &action, nullptr);
  // Writing to a display that has just gone must fail, not kill.
  action.sa_handler = [](int) {};
  sigaction(SIGPIPE, &action, nullptr);
}

// For what can't be said in a window of our own. Who started the program from a menu sees no
// terminal, so the desktop is asked for a box too.
void TellOfNoSurface() {
  const std::string text =
      std::string("This program can't draw on this desktop: ") + SDL_GetError();
  std::fprintf(stderr, "%s\n", text.c_str());
  WithDisplay([&] { SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "", text.c_str(), nullptr); });
}

// Creates the window in its full size, for displays where nobody manages windows.
SDL_Window* CreateHiddenWindow() {
  SDL_Rect all{0, 0, kScreenWidth, kScreenHeight};
  SDL_GetDisplayBounds(0, &all);
  // On Wayland a missing graphics driver has to show here: later SDL would crash over it.
  const Uint32 kind = IsX11() ? SDL_WINDOW_BORDERLESS | SDL_WINDOW_RESIZABLE
                              : SDL_WINDOW_FULLSCREEN_DESKTOP | SDL_WINDOW_OPENGL;
  SDL_Window* window = SDL_CreateWindow("", all.x, all.y, all.w, all.h, kind | SDL_WINDOW_HIDDEN);
  if (window) AskForFullScreen(window);
  return window;
}

// Both halves of a double click lie on one spot. SDL would also take the clicks on neighbouring
// check boxes for one.
void LimitDoubleClicks(int32_t pictureWidth) {
  const int32_t onDisplay = kSpot * pictureWidth / kScreenWidth;
  SDL_SetHint(SDL_HINT_MOUSE_DOUBLE_CLICK_RADIUS, std::to_string(onDisplay).c_str());
}

// Forgets the window's surface when the window has another size, or was covered. SDL calls this as
// it hears of that, so it also works while long work takes no events.
int ForgetSurface(void* surface, SDL_Event* event) {
  const bool isOutdated =
      event->type == SDL_WINDOWEVENT && (event->window.event == SDL_WINDOWEVENT_SIZE_CHANGED ||
                                         event->window.event == SDL_WINDOWEVENT_EXPOSED);
  if (isOutdated) *static_cast<SDL_Surface**>(surface) = nullptr;
  return 0;
}

// Uses the picture's own pixels; to be freed.
SDL_Surface* SurfaceOf(const SmallPicture& picture) {
  auto* pixels = const_cast<uint32_t*>(picture.pixels.data());
  return SDL_CreateRGBSurfaceWithFormatFrom(pixels, picture.width, picture.height, 32,
                                            picture.width * 4, SDL_PIXELFORMAT_ARGB8888);
}

}  // namespace

// --- Window ---

SdlDesktop::SdlDesktop() = default;

SdlDesktop::~SdlDesktop() {
  SDL_DelEventWatch(ForgetSurface, &display_);
  if (shadow_) SDL_FreeSurface(shadow_);
  WithDisplay([&] {
    if (cursor_) SDL_FreeCursor(cursor_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  });
}

bool SdlDesktop::Connect() {
  // SDL would also draw where nobody sees it.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, std::getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  // The library for window frames would end the program when the display goes; we have no frame.
  SDL_SetHint(SDL_HINT_VIDEO_WAYLAND_ALLOW_LIBDECOR, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    std::fprintf(stderr, "This program needs a graphical desktop, and there is none here.\n");
    return false;
  }
  CatchSignals();
  WatchConnections();
  FollowStickyKeys();
  SDL_AddEventWatch(ForgetSurface, &display_);
  // On Wayland SDL has no plain surface, only one that goes through a graphics driver.
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, IsX11() ? "0" : "1");

  bool canDraw = false;
  WithDisplay([&] {
    window_ = CreateHiddenWindow();
    canDraw = window_ && SDL_GetWindowSurface(window_);
  });
  if (!canDraw) TellOfNoSurface();
  return canDraw;
}

void SdlDesktop::UseFrame(const WindowPlace& last) {
  const Rect& wanted = last.rect;
  SDL_Rect place{wanted.left, wanted.top, wanted.Width(), wanted.Height()};
  const int display = wanted.IsEmpty() ? 0 : std::max(SDL_GetRectDisplayIndex(&place), 0);
  SDL_Rect all{}, area{};
  SDL_GetDisplayBounds(display, &all);
  // Only window managers for X11 can be relied on to draw a frame.
  if (!IsX11() || all.w <= kScreenWidth || all.h <= kScreenHeight) return;
  WithDisplay([&] { SDL_GetDisplayUsableBounds(display, &area); });
  area.w -= kFrameWidth;
  area.h -= kFrameHeight;
  if (wanted.IsEmpty()) place = area;
  place.w = std::min(std::max(place.w, kScreenWidth), area.w);
  place.h = std::min(std::max(place.h, kScreenHeight), area.h);
  place.x = std::clamp(place.x, area.x, area.x + area.w - place.w);
  place.y = std::clamp(place.y, area.y, area.y + area.h - place.h);
  framePlace_ = {Rect{0, 0, place.w, place.h}.MovedBy(place.x, place.y), last.isMaximised};
  const Uint32 state = last.isMaximised ? SDL_WINDOW_MAXIMIZED : 0;
  WithDisplay([&] {
    SDL_DestroyWindow(window_);
    window_ = SDL_CreateWindow("", place.x, place.y, place.w, place.h,
                               SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIDDEN | state);
    SDL_SetWindowMinimumSize(window_, kScreenWidth, kScreenHeight);
  });
}

// A maximised window has its new size before it is known to be one. So this waits for a quiet
// moment.
void SdlDesktop::NotePlace() {
  if (!framePlace_) return;
  framePlace_->isMaximised = SDL_GetWindowFlags(window_) & SDL_WINDOW_MAXIMIZED;
  if (framePlace_->isMaximised) return;
  int x = 0, y = 0, width = 0, height = 0, top = 0, left = 0;
  SDL_GetWindowPosition(window_, &x, &y);
  SDL_GetWindowSize(window_, &width, &height);
  SDL_GetWindowBordersSize(window_, &top, &left, nullptr, nullptr);
  // A new window is placed by the corner of its frame.
  framePlace_->rect = Rect{0, 0, width, height}.MovedBy(x - left, y - top);
}

bool SdlDesktop::OpenWindow(const std::string& title) {
  SetTitle(title);
  return WithDisplay([&] {
    if (std::exchange(shown_, true)) return;
    SDL_ShowWindow(window_);
    SDL_StartTextInput();
  });
}

void SdlDesktop::SetTitle(const std::string& title) {
  const std::string utf8 = ToUtf8(title);
  WithDisplay([&] { SDL_SetWindowTitle(window_, utf8.c_str()); });
}

void SdlDesktop::SetIcon(const SmallPicture& icon) {
  SDL_Surface* surface = SurfaceOf(icon);
  if (surface) WithDisplay([&] { SDL_SetWindowIcon(window_, surface); });
  SDL_FreeSurface(surface);
}

void SdlDesktop::BringForward() {
  WithDisplay([&] {
    SDL_RestoreWindow(window_);
    SDL_RaiseWindow(window_);
  });
}

void SdlDesktop::Minimise() {
  WithDisplay([&] { SDL_MinimizeWindow(window_); });
}

void SdlDesktop::Present() {
  if (!shown_ || IsDisplayLost()) return;
  // Work that goes on for long takes no events, but the desktop still sees that the program lives.
  WithDisplay([] { SDL_PumpEvents(); });
  std::vector<Rect> parts = screen_.Compose();
  if (!display_) {
    // A new or resized window: everything has to be drawn, the bars beside the picture too.
    if (!WithDisplay([&] { display_ = SDL_GetWindowSurface(window_); })) return;
    if (!display_) {
      TellOfNoSurface();
      return LoseDisplay();
    }
    scaler_.SetDisplaySize(display_->w, display_->h);
    LimitDoubleClicks(scaler_.PictureOnDisplay().Width());
    if (shadow_) SDL_FreeSurface(shadow_);
    const bool ours = display_->format->format == SDL_PIXELFORMAT_RGB888 ||
                      display_->format->format == SDL_PIXELFORMAT_ARGB8888;
    shadow_ = ours ? nullptr
                   : SDL_CreateRGBSurfaceWithFormat(0, display_->w, display_->h, 32,
                                                    SDL_PIXELFORMAT_RGB888);
    SDL_FillRect(display_, nullptr, SDL_MapRGB(display_->format, 0, 0, 0));
    DrawPicture({{0, 0, kScreenWidth, kScreenHeight}});
    WithDisplay([&] { SDL_UpdateWindowSurface(window_); });
  } else if (!parts.empty()) {
    DrawPicture(parts);
  }
}

void SdlDesktop::DrawPicture(const std::vector<Rect>& parts) {
  SDL_Surface* target = shadow_ ? shadow_ : display_;
  std::vector<SDL_Rect> drawn;
  for (const Rect& part : parts) {
    const Rect r = scaler_.Draw(screen_.Picture(), part, static_cast<std::byte*>(target->pixels),
                                target->pitch);
    drawn.push_back({r.left, r.top, r.Width(), r.Height()});
    if (shadow_) SDL_BlitSurface(shadow_, &drawn.back(), display_, &drawn.back());
  }
  WithDisplay(
      [&] { SDL_UpdateWindowSurfaceRects(window_, drawn.data(), static_cast<int>(drawn.size())); });
}

// --- Input ---

std::optional<Event> SdlDesktop::NextEvent() {
  SDL_Event event;
  bool came = false;
  while (posted_.empty() && WithDisplay([&] { came = SDL_PollEvent(&event); }) && came) {
    if (auto translated = Translate(event)) return translated;
  }
  if (posted_.empty()) return std::nullopt;
  std::optional<Event> posted = std::move(posted_.front());
  posted_.pop_front();
  return posted;
}

// Looks for what doesn't come through the window.
void SdlDesktop::LookOutside() {
  if ((sessionEnds || IsDisplayLost()) && !sessionEndTold_) {
    sessionEndTold_ = true;
    Post({.kind = Event::Kind::kSessionEnd});
  }
  if (auto commandLine = instance_.NextCommandLine()) {
    BringForward();
    Post({.kind = Event::Kind::kOpen, .text = *commandLine});
  }
}

void SdlDesktop::Wait(int64_t until) {
  Present();
  LookOutside();
  sound_.Tend(Now());
  for (int64_t now = Now(); now < until && posted_.empty(); now = Now()) {
    const int64_t soundEnd = sound_.TimeToNextEnd();
    int64_t pause = std::min(until - now, kLongestSleep);
    if (soundEnd >= 0) pause = std::min(pause, soundEnd);
    pause = std::max<int64_t>(pause, 1);
    if (IsDisplayLost()) host::Wait(pause);
    bool came = false;
    WithDisplay([&] { came = SDL_WaitEventTimeout(nullptr, static_cast<int>(pause)); });
    if (!came) NotePlace();
    if (came || (soundEnd >= 0 && pause >= soundEnd)) return;
    LookOutside();
    sound_.Tend(Now());
  }
}

std::optional<Event> SdlDesktop::Translate(const SDL_Event& event) {
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return TranslateKey(event.key);
    case SDL_TEXTINPUT:
      return TranslateText(event.text.text);
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEWHEEL:
      return TranslatePointer(event);
    case SDL_WINDOWEVENT:
      return TranslateWindow(event.window);
    case SDL_QUIT:  // how SDL tells that Wayland has gone
      LoseDisplay();
      return std::nullopt;
    default:
      return std::nullopt;
  }
}

// What the key that was told last types; nothing when it types nothing. SDL tells the two one right
// after the other.
std::optional<std::string> SdlDesktop::TakeTypedText() {
  SDL_Event next;
  const bool typed = SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1 &&
                     next.type == SDL_TEXTINPUT;
  if (!typed) return std::nullopt;
  SDL_PeepEvents(&next, 1, SDL_GETEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT);
  return next.text.text;
}

std::string SdlDesktop::LayoutName() const {
  char name[64] = "another language";
  WithDisplay([&] { ReadLayoutName(window_, name); });
  return FromUtf8(name);
}

std::optional<Event> SdlDesktop::TranslateKey(const SDL_KeyboardEvent& key) {
  uint16_t held = key.keysym.mod;
  if (key.keysym.scancode == SDL_SCANCODE_CAPSLOCK) {
    WithDisplay([&] { ReadCapsLock(window_); });
    held = SDL_GetModState();
  }
  Event event;
  event.key = KeyOf(key.keysym);
  event.modifiers = ModifiersOf(held);
  held_.set(event.key, key.type == SDL_KEYDOWN);
  if (key.type == SDL_KEYUP) {
    event.kind = Event::Kind::kKeyUp;
    return event;
  }
  event.kind = Event::Kind::kKeyDown;
  event.repeated = key.repeat != 0;

  const auto text = TakeTypedText();
  // The right Alt key reaches the third sign of a key on many layouts; it is no Alt then.
  if (text && (held & KMOD_RALT) && !(held & KMOD_LALT) &&
      *text != std::string(1, static_cast<char>(key.keysym.sym))) {
    event.modifiers &= static_cast<uint16_t>(~(kWithAlt | kWithControl));
  }
  if (text && !(event.modifiers & (kWithAlt | kWithControl))) {
    const std::string character = FromUtf8(*text, 0);
    if (character.empty()) event.text = LayoutName();
    event.character = character.empty() ? '\0' : character[0];
  } else {
    event.character = ControlCharacterOf(event.key, event.modifiers);
  }
  return event;
}

// A text that no key came with: an input method made it.
std::optional<Event> SdlDesktop::TranslateText(const char* utf8) {
  for (const char c : FromUtf8(utf8, 0)) {
    Event event;
    event.key = KeyOfCharacter(c);
    event.character = c;
    event.modifiers = Modifiers();
    event.kind = Event::Kind::kKeyDown;
    posted_.push_back(event);
    event.kind = Event::Kind::kKeyUp;
    posted_.push_back(event);
  }
  return std::nullopt;
}

Event SdlDesktop::At(Event::Kind kind, int32_t x, int32_t y) const {
  Event event;
  event.kind = kind;
  event.position = scaler_.ToPicture({x, y});
  event.modifiers = Modifiers();
  return event;
}

std::optional<Event> SdlDesktop::TranslatePointer(const SDL_Event& sdl) {
  if (sdl.type == SDL_MOUSEWHEEL) {
    Event event = At(Event::Kind::kWheel, sdl.wheel.mouseX, sdl.wheel.mouseY);
    const float notches = sdl.wheel.preciseY;
    event.wheel = static_cast<int32_t>(notches * 120);
    if (sdl.wheel.direction == SDL_MOUSEWHEEL_FLIPPED) event.wheel = -event.wheel;
    return event.wheel != 0 ? std::optional(event) : std::nullopt;
  }
  if (sdl.type == SDL_MOUSEMOTION) {
    Event event = At(Event::Kind::kPointerMove, sdl.motion.x, sdl.motion.y);
    const bool inside = Rect{0, 0, kScreenWidth, kScreenHeight}.Contains(event.position);
    if (!inside && sdl.motion.state == 0) {
      if (!pointerInside_) return std::nullopt;
      event.kind = Event::Kind::kPointerLeave;
    }
    pointerInside_ = inside;
    return event;
  }
  const SDL_MouseButtonEvent& button = sdl.button;
  if (button.button != SDL_BUTTON_LEFT && button.button != SDL_BUTTON_RIGHT) return std::nullopt;
  const bool down = sdl.type == SDL_MOUSEBUTTONDOWN;
  Event event = At(down ? Event::Kind::kButtonDown : Event::Kind::kButtonUp, button.x, button.y);
  event.right = button.button == SDL_BUTTON_RIGHT;
  event.clicks = button.clicks > 1 ? 2 : 1;
  return event;
}

std::optional<Event> SdlDesktop::TranslateWindow(const SDL_WindowEvent& window) {
  switch (window.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return Event{.kind = Event::Kind::kActivate};
    case SDL_WINDOWEVENT_FOCUS_LOST:
      held_.reset();
      return Event{.kind = Event::Kind::kDeactivate};
    case SDL_WINDOWEVENT_CLOSE:
      return Event{.kind = Event::Kind::kCloseRequest};
    case SDL_WINDOWEVENT_LEAVE:
      if (!pointerInside_) return std::nullopt;
      pointerInside_ = false;
      return Event{.kind = Event::Kind::kPointerLeave, .position = PointerPosition()};
    default:
      return std::nullopt;
  }
}

uint16_t SdlDesktop::Modifiers() const {
  const bool right = SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_RMASK;
  return ModifiersOf(static_cast<uint16_t>(SDL_GetModState())) | (right ? kWithRightButton : 0);
}

Point SdlDesktop::PointerPosition() const {
  Point position;
  SDL_GetMouseState(&position.x, &position.y);
  return scaler_.ToPicture(position);
}

// --- The pointer ---

void SdlDesktop::UseCursor(SDL_Cursor* cursor) {
  if (!cursor) return;
  SDL_SetCursor(cursor);
  if (cursor_) SDL_FreeCursor(cursor_);
  cursor_ = cursor;
}

void SdlDesktop::SetCursor(CursorShape shape) {
  if (shape_ == static_cast<int>(shape)) return;
  shape_ = static_cast<int>(shape);
  image_ = nullptr;
  constexpr SDL_SystemCursor kCursors[] = {SDL_SYSTEM_CURSOR_ARROW,  SDL_SYSTEM_CURSOR_IBEAM,
                                           SDL_SYSTEM_CURSOR_WAIT,   SDL_SYSTEM_CURSOR_CROSSHAIR,
                                           SDL_SYSTEM_CURSOR_SIZENS, SDL_SYSTEM_CURSOR_SIZEWE};
  WithDisplay([&] { UseCursor(SDL_CreateSystemCursor(kCursors[shape_])); });
}

void SdlDesktop::SetCursor(std::shared_ptr<const SmallPicture> image) {
  if (!image || image == image_) return;
  image_ = std::move(image);
  shape_ = -1;
  SDL_Surface* surface = SurfaceOf(*image_);
  if (!surface) return;
  const Point tip = image_->hotSpot;
  WithDisplay([&] { UseCursor(SDL_CreateColorCursor(surface, tip.x, tip.y)); });
  SDL_FreeSurface(surface);
}

void SdlDesktop::ShowCursor(bool shown) {
  if (SDL_ShowCursor(SDL_QUERY) != shown) WithDisplay([&] { SDL_ShowCursor(shown); });
}

// --- Beside the window ---

void SdlDesktop::Beep() {
  WithDisplay([&] { RingBell(window_); });
}

Answer SdlDesktop::Ask(const Question& question) {
  // When the session ends nobody is there to answer.
  if (!sessionEnds && OpenWindow(question.title)) return RunMessageBox(*this, question);
  std::fprintf(stderr, "%s\n", ToUtf8(question.text).c_str());
  return Answer::kNone;
}

bool SdlDesktop::BecomeOnlyInstance(const std::string& name, const std::string& commandLine) {
  return instance_.Claim(name, commandLine);
}

std::unique_ptr<Desktop> OpenDesktop() {
  auto desktop = std::make_unique<SdlDesktop>();
  if (!desktop->Connect()) return nullptr;
  return desktop;
}

}  // namespace host
