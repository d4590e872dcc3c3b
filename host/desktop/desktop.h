#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "host/desktop/clipboard.h"
#include "host/desktop/event.h"
#include "host/desktop/printer.h"
#include "host/desktop/screen.h"
#include "host/desktop/sound_device.h"

namespace host {

enum class CursorShape { kArrow, kTextBeam, kWait, kCross, kSizeUpDown, kSizeLeftRight };

// A pointer of the program's own, or its icon.
struct SmallPicture {
  int32_t width = 0;
  int32_t height = 0;
  Point hotSpot;
  std::vector<uint32_t> pixels;  // 0xAARRGGBB, the top row first
};

// Where a window with a frame stands on the display, in its pixels.
struct WindowPlace {
  // The corner of the frame, and the size of what is in it. While the window is maximised, that is
  // where it goes when that ends.
  Rect rect;
  bool isMaximised = false;
};

// A question in a plain box, for the time when the program has no window of its own to ask in.
struct Question {
  enum class Buttons { kOk, kOkCancel, kCancelOk, kYesNo, kYesNoCancel, kRetryCancel };
  enum class Icon { kNone, kStop, kInformation, kWarning, kQuestion };

  std::string title;  // Windows-1252, like the text; CR, LF and CR LF break lines
  std::string text;
  Buttons buttons = Buttons::kOk;
  Icon icon = Icon::kNone;
  int32_t standardButton = 0;         // counted from the left: what Return presses
  std::vector<std::string> captions;  // other words on the buttons, from the left
};

enum class Answer { kNone, kOk, kCancel, kYes, kNo, kRetry };

// Everything that the program has from the desktop: its window, what people do to it, and the
// devices beside it. There is one at a time; `Desktop::Current` finds it. The real one comes from
// `OpenDesktop`; tests put another in its place, and the program runs on it unchanged.
//
// The program has one thread. It takes all waiting events, does its due work, and then calls
// `Wait`:
//
//   while (running) {
//     while (auto event = desktop.NextEvent()) Handle(*event);
//     RunTimers();
//     desktop.Wait(nextTimer);
//   }
//
// Whoever has to let time pass without taking input calls `Present` and then `host::Wait` of
// `host/base/clock.h`. Nobody watches the clock in a loop: the clock of tests stands still
// meanwhile.
class Desktop {
 public:
  static Desktop& Current();

  virtual ~Desktop();

  // --- The window ---

  // Puts the window on the display, which it fills. False when there is no display.
  virtual bool OpenWindow(const std::string& title) = 0;

  // Gives the window a frame, by which it can be moved and sized, and puts it there, or as near as
  // the display has room; with an empty place where it is seen best. Nothing happens on a display
  // that the picture alone fills. To be called before `OpenWindow`.
  virtual void UseFrame(const WindowPlace&) {}
  virtual std::optional<WindowPlace> FramePlace() const { return std::nullopt; }  // if it has one
  virtual void SetTitle(const std::string& title) = 0;

  // What stands for the program in lists of windows.
  virtual void SetIcon(const SmallPicture& icon) = 0;

  // Brings it in front of other programs' windows. Not every desktop allows that.
  virtual void BringForward() = 0;
  virtual void Minimise() = 0;

  // What the window shows. Layers need no open window.
  Screen& GetScreen() { return screen_; }

  // Brings what changed to the display at once. `Wait` does so too; only work that goes on for long
  // needs to call this.
  virtual void Present() = 0;

  // --- Input and time ---

  // The next thing that happened, or nothing. Never waits.
  virtual std::optional<Event> NextEvent() = 0;

  // Drops the keys, clicks and requests to close that nobody has taken yet, as if `IsLeftOver` had
  // said so of each: they were meant for what is in front now, which goes without an answer.
  void DropPresses();

  // Adds an event of the program's own making. It comes before the input that nobody has taken yet.
  void Post(const Event& event) { posted_.push_back(event); }

  // Shows what changed, then rests until `until` (on the clock of `host/base/clock.h`), until
  // something happens or until a block of sound has been played, whichever comes first.
  virtual void Wait(int64_t until) = 0;

  virtual uint16_t Modifiers() const = 0;  // as held now
  virtual bool IsHeld(Key key) const = 0;
  virtual Point PointerPosition() const = 0;

  // Whether whoever pressed this key or button, or closed the window, can't have seen yet what is
  // in front, and so means something else: the press is then to be dropped. To be asked once about
  // every event, for it remembers the presses.
  //
  // Presses in a row belong to what could be seen when the row began: a text with the key that ends
  // it, one key again and again, or clicks on one spot. So whoever types on, or clicks everything
  // twice, answers no question that has come up meanwhile.
  //
  // `isAsked` says whether a key could answer something. Pass false while a page is in front, or a
  // field has the focus: all keys are meant then. Escape always is.
  bool IsLeftOver(const Event& event, bool isAsked = true);

  // When the row began to which the last press belongs. What mustn't be answered by clicks on one
  // spot, however long they go on, compares this with the time when it came up.
  int64_t RowBegan() const { return rowBegan_; }

  // Says that the last key did nothing. A letter was then meant for a field that is no longer in
  // front, and so is what a slow typist adds to it, unless there was time to read what has come up.
  void NobodyTookKey();

  // --- The pointer ---

  // Setting again what is set costs nothing.
  virtual void SetCursor(CursorShape shape) = 0;
  virtual void SetCursor(std::shared_ptr<const SmallPicture> image) = 0;
  virtual void ShowCursor(bool shown) = 0;

  // --- Devices ---

  virtual SoundDevice& Sound() = 0;
  virtual Printer& GetPrinter() = 0;
  virtual Clipboard& GetClipboard() = 0;
  virtual void Beep() = 0;

  // --- Before and beside the program's own windows ---

  // Asks and waits for the answer. Needs neither a window nor an event loop. Closing the box
  // answers Cancel where there is such a button, else what the only harmless button says.
  virtual Answer Ask(const Question& question) = 0;

  // Makes this the one running program of that name for this user. When there is one already, it
  // comes to the front and gets `commandLine` as a `kOpen` event; the answer is then false and this
  // program should end.
  virtual bool BecomeOnlyInstance(const std::string& name, const std::string& commandLine) = 0;

 protected:
  Desktop();

  Screen screen_;
  std::deque<Event> posted_;

 private:
  bool GoesOnWithRow(const Event& event) const;

  Event pressed_;  // the last press; within a text its last letter
  int64_t rowBegan_ = 0;
  int64_t rowEnds_ = 0;  // unless another key comes before
};

// Says that a screen, dialog or box is open, for as long as this object lives. The youngest is in
// front. Scripts of tests wait for places by name, and a test that fails tells where it was.
class Place {
 public:
  explicit Place(const std::string& name);
  ~Place();
  Place(const Place&) = delete;
  Place& operator=(const Place&) = delete;

  // The name of the place in front; empty when there is none.
  static std::string InFront();

  // When somebody who looks at the display has noticed that it is in front; on the host's clock.
  static int64_t SeenAt();

 private:
  std::string name_;
  int64_t seenAt_;
};

// The desktop that somebody sits at. Null, with one line on the standard error output, when the
// display can't be reached or drawn on.
std::unique_ptr<Desktop> OpenDesktop();

}  // namespace host
