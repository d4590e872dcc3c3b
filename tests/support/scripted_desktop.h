#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "host/base/clock.h"
#include "host/desktop/desktop.h"

namespace host {

// After a name was typed on the log-on page, and Return: the child is new in the class, if that is
// asked, and sure of it.
inline constexpr char kYesIfNew[] =
    "wait 300\nif SMSGBOX key Alt+N\nwait 300\nif SMSGBOX key Alt+Y\n";

// A desktop without a display, a loudspeaker or a person: a script sits in front of it. The real
// program runs on it unchanged.
//
//   ScriptedDesktop desktop(R"(
//     open LOGIN           # until that screen or box is in front
//     type Ann Lee
//     key Return
//     open MENU
//     wait 500             # milliseconds
//     click 320 240
//     picture menu.png
//   )");
//
// Its clock stands still while code runs, unless the script says "slow", and jumps to the next due
// moment whenever the program waits: a timer, the end of a block of sound, the next step of the
// script. So an hour of lessons takes a moment, and always goes the same way.
//
// The steps, one a line ('#' starts a remark):
//   wait MS            lets time pass
//   open NAME [MS]     until the place of that name is in front, at most a minute or that long, and
//                      until somebody has noticed it. What is pressed earlier may not count.
//                      A box that comes over it at once ends the wait, too
//   type TEXT          every character as a key of its own, capitals with Shift. The text ends with
//                      the line; blanks around it don't count
//   pace MS            the time between typed characters from here on (at first 0)
//   slow MS            the program's work takes time from here on: that much for each look that it
//                      takes at the clock (at first 0). The script goes on meanwhile
//   key NAME           a key, as in "key Return", "key Ctrl+Shift+A", "key F4"
//   hold NAME / release NAME   the two halves of it, as for "hold Shift"
//   repeat NAME N      a held key that repeats N times
//   move X Y           the pointer, in picture pixels
//   click X Y          also: doubleclick, rightclick, press (stays down), drop (lets go there)
//   wheel N            notches, away from the user when positive
//   leave / return     another program gets the keyboard / this one gets it back
//   close              somebody closes the window
//   start TEXT         the program is started a second time with this command line
//   answer NAME        what the next plain question is answered: Ok Cancel Yes No Retry. Without
//                      this step the question appears, and the script can operate it
//   picture FILE       saves the screen as PNG; a relative name goes to the folder TEST_PICTURES,
//                      and without that variable nothing is saved
//   check NAME         calls the function that was set for this name
//   if NAME STEP       that step, when the place of that name is in front now
//   and STEP           that input arrives in one pass with the one before, as on a slow computer
//
// After the last step the session ends, as when the computer is shut down. A step that never gets
// its turn, and a program that doesn't end, fail the test at once: the process ends with a message
// that tells the step and the place that was open.
class ScriptedDesktop : public Desktop {
 public:
  explicit ScriptedDesktop(const std::string& script = "");
  ~ScriptedDesktop() override;

  // To be set before the program runs.
  void OnCheck(const std::string& name, std::function<void()> function);

  // Adds steps at the end; while a check runs, right behind that check. So a check may look at the
  // program and decide how to go on.
  void Append(const std::string& script);
  bool IsDone() const { return steps_.empty(); }

  // What was played: silence of pauses included, at the volume that was set.
  const std::vector<std::byte>& Recording() const;

  // Lets the session begin some days later than the first day of all tests.
  void SetDay(int day);

  // Whether the computer has a loudspeaker; true at first.
  void SetHasSound(bool hasSound);

  // Whether the program runs already; false at first.
  void SetHasOtherInstance(bool has) { hasOtherInstance_ = has; }

  // The files of finished documents. They lie in a folder that this object removes at its end.
  const std::vector<std::string>& Printed() const;
  void SetPaper(const Paper& paper);  // Letter at first
  // Documents go there instead. It stays the caller's.
  void SetPrinter(Printer& printer) { otherPrinter_ = &printer; }

  int32_t Beeps() const { return beeps_; }
  const std::string& Title() const { return title_; }
  CursorShape Cursor() const { return cursor_; }
  bool IsCursorShown() const { return cursorShown_; }

  // The colour of a pixel as it is seen, 0x00BBGGRR.
  Colour PixelAt(Point point);

  // How many pictures the display got; nothing changes it while nothing moves.
  int32_t Presented() const { return presented_; }

  bool OpenWindow(const std::string& title) override;
  void SetTitle(const std::string& title) override { title_ = title; }
  void SetIcon(const SmallPicture&) override {}
  void BringForward() override {}
  void Minimise() override {}
  void Present() override;

  std::optional<Event> NextEvent() override;
  void Wait(int64_t until) override;
  uint16_t Modifiers() const override { return modifiers_; }
  bool IsHeld(Key key) const override { return held_[key]; }
  Point PointerPosition() const override { return pointer_; }

  void SetCursor(CursorShape shape) override { cursor_ = shape; }
  void SetCursor(std::shared_ptr<const SmallPicture>) override {}
  void ShowCursor(bool shown) override { cursorShown_ = shown; }

  SoundDevice& Sound() override;
  Printer& GetPrinter() override;
  Clipboard& GetClipboard() override { return clipboard_; }
  void Beep() override { ++beeps_; }

  Answer Ask(const Question& question) override;
  bool BecomeOnlyInstance(const std::string&, const std::string&) override {
    return !hasOtherInstance_;
  }

 private:
  class Clock;
  class Speaker;
  class PdfFolder;

  struct Step {
    int line;
    std::string verb;
    std::string rest;
    bool isJoined;  // to the step before, by "and"
  };

  bool Perform(const Step& step);
  bool PerformTyping(const Step& step);
  bool PerformKey(const Step& step);
  bool PerformPointer(const Step& step);
  bool PerformNext();
  bool PerformSteps();
  int64_t NextStepTime() const;
  void PressKey(Key key, char character, bool repeated = false);
  void ReleaseKey(Key key);
  void Tell(Event event);
  [[noreturn]] void Fail(const std::string& message) const;

  std::vector<Step> steps_;
  size_t added_ = 0;  // by the check that runs, which is the first step; it counts itself
  int lines_ = 0;
  std::map<std::string, std::function<void()>> checks_;
  std::unique_ptr<Clock> clock_;
  std::unique_ptr<Speaker> sound_;
  std::unique_ptr<PdfFolder> printer_;
  Printer* otherPrinter_ = nullptr;
  Clipboard clipboard_;

  int64_t stepBegan_ = 0;   // when the present step got its turn
  int64_t reachedIn_ = -1;  // the step, by its beginning, whose place has come to the front
  int64_t pace_ = 0;
  int standstills_ = 0;  // waits in a row in which no time passed
  bool endTold_ = false;
  bool isPerforming_ = false;
  bool hasOtherInstance_ = false;
  uint16_t modifiers_ = 0;
  bool held_[256] = {};
  Point pointer_{320, 240};
  CursorShape cursor_ = CursorShape::kArrow;
  bool cursorShown_ = true;
  std::string title_;
  int32_t beeps_ = 0;
  int32_t presented_ = 0;
};

}  // namespace host
