#pragma once

#include <SDL.h>

#include <bitset>

#include "host/desktop/desktop.h"
#include "host/desktop/instance.h"
#include "host/desktop/scaler.h"
#include "host/desktop/sdl_clipboard.h"
#include "host/desktop/sdl_sound.h"
#include "host/desktop/system_printer.h"

namespace host {

// The real desktop. Unless it was given a frame, the window fills the display, and takes no part of
// the desktop away: one can switch to other programs and come back.
class SdlDesktop : public Desktop {
 public:
  SdlDesktop();
  ~SdlDesktop() override;

  // Makes the window, still hidden. False, with a message, when nothing can be shown here.
  bool Connect();

  bool OpenWindow(const std::string& title) override;
  void UseFrame(const WindowPlace& last) override;
  std::optional<WindowPlace> FramePlace() const override { return framePlace_; }
  void SetTitle(const std::string& title) override;
  void SetIcon(const SmallPicture& icon) override;
  void BringForward() override;
  void Minimise() override;
  void Present() override;

  std::optional<Event> NextEvent() override;
  void Wait(int64_t until) override;
  uint16_t Modifiers() const override;
  bool IsHeld(Key key) const override { return held_.test(key); }
  Point PointerPosition() const override;

  void SetCursor(CursorShape shape) override;
  void SetCursor(std::shared_ptr<const SmallPicture> image) override;
  void ShowCursor(bool shown) override;

  SoundDevice& Sound() override { return sound_; }
  Printer& GetPrinter() override { return printer_; }
  Clipboard& GetClipboard() override { return clipboard_; }
  void Beep() override;

  Answer Ask(const Question& question) override;
  bool BecomeOnlyInstance(const std::string& name, const std::string& commandLine) override;

 private:
  void LookOutside();
  void NotePlace();
  std::optional<Event> Translate(const SDL_Event& event);
  std::optional<Event> TranslateKey(const SDL_KeyboardEvent& key);
  std::optional<Event> TranslateText(const char* utf8);
  std::optional<Event> TranslatePointer(const SDL_Event& event);
  std::optional<Event> TranslateWindow(const SDL_WindowEvent& event);
  std::optional<std::string> TakeTypedText();
  std::string LayoutName() const;
  Event At(Event::Kind kind, int32_t x, int32_t y) const;
  void DrawPicture(const std::vector<Rect>& parts);
  void UseCursor(SDL_Cursor* cursor);

  SDL_Window* window_ = nullptr;
  bool shown_ = false;
  std::optional<WindowPlace> framePlace_;  // as of the last quiet moment
  SDL_Surface* display_ = nullptr;         // the window's; null when all of it has to be drawn anew
  SDL_Surface* shadow_ = nullptr;          // stands in for it where its pixels are of another kind
  Scaler scaler_;

  std::bitset<256> held_;
  bool pointerInside_ = false;
  bool sessionEndTold_ = false;

  SDL_Cursor* cursor_ = nullptr;
  int shape_ = -1;
  std::shared_ptr<const SmallPicture> image_;

  SdlSound sound_;
  SystemPrinter printer_;
  SdlClipboard clipboard_;
  Instance instance_;
};

}  // namespace host
