// No statement here draws twice from the generator, unless the order of the draws is fixed by the
// language: both builds have to play the same game.
#include "tests/app/story/monkey.h"

#include <vector>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/windows/window_registry.h"
#include "tests/app/story/played_program.h"

namespace {

constexpr int kMenuBarHeight = 38;

bool IsBoxOpen() { return host::Place::InFront() != PlayedProgram::GetPage(); }
bool IsCapsLockLit() { return host::Desktop::Current().Modifiers() & host::kWithCapsLock; }

std::string At(int x, int y) { return std::to_string(x) + " " + std::to_string(y); }

// Empty when the page waits for no text.
std::string GetAskedText() {
  if (const auto* line = PlayedProgram::Find<STypeSob2>(); line && line->GetExpected()) {
    return line->GetText().c_str() + line->GetPosition();
  }
  if (const auto* line = PlayedProgram::Find<STypingSob>(); line && line->GetExpected()) {
    return {line->GetExpected()};
  }
  STPWApp& app = STPWApp::Get();
  const auto* lesson = dynamic_cast<SLessonBaseScreen*>(app.GetMainScreen()->GetScreen());
  if (lesson && lesson->GetCurrentKey()) return {lesson->GetCurrentKey()};

  const auto* field = PlayedProgram::Find<STestTypingEditSob>();
  const SSessionDob& session = app.GetSession();
  const int line = session.typedStrings.GetCount();
  if (!field || line >= session.stringsToType.GetCount()) return "";
  return std::string(session.stringsToType[line].Mid(field->GetTypedText().GetLength()).c_str()) +
         '\r';
}

}  // namespace

std::string Monkey::Play() {
  constexpr int kMoods[] = {2, 2, 15, 50, 95};
  if (Percent(3)) wildness_ = kMoods[Below(std::size(kMoods))];
  // Progress windows, time-outs and late boxes come while the program works.
  if (Percent(3)) return "slow " + OneOf({"0", "0", "5", "50", "200"}) + "\n";
  if (IsCapsLockLit() && Percent(30)) return Input("key CapsLock");
  return Percent(wildness_) ? Fidget() : DoWhatIsAsked();
}

std::string Monkey::TryToLeave() {
  if (IsCapsLockLit()) return Input("key CapsLock");
  // No stands before Yes; where the teacher has switched shortcuts off, Alt+N doesn't press it.
  const std::string key = "key " + OneOf({"Return", "Return", "Escape", "Tab", "Alt+N",
                                          "Shift+Tab\nkey Return", "Right\nkey Return"});
  // Answers in quick succession don't count, so he takes his time, and the program none.
  return "slow 0\n" + Input(IsBoxOpen() || Percent(30) ? key : "close") + "wait 700\n";
}

// --- What is asked

std::string Monkey::DoWhatIsAsked() {
  const std::string page = PlayedProgram::GetPage();
  const std::string work = "click " + AnyPlace();
  const std::string pause = Pause(400);
  if (IsBoxOpen()) {
    const bool isAtWork = host::Place::InFront() == "TEACHER_DLG" || Percent(40);
    if (!isAtWork && Percent(30)) return Type(OneOf({"Ann", "Room 5", "3", "my story", "x/y"}));
    return Input(isAtWork ? work
                          : "key " + OneOf({"Return", "Return", "Alt+Y", "Alt+N", "Escape"})) +
           pause;
  }
  if (page == "LOGIN") return LogOn() + pause;
  if (role_ == Role::kTeacher) return Input("key " + OneOf({"Escape", "Space", "Alt+M"})) + pause;
  if (page == "JOURNAL" && Percent(50)) return Type(OneOf({"I lik cats. ", "teh end\r", "F"}));
  if (const std::string text = GetAskedText(); !text.empty()) {
    return Type(text.substr(0, 1 + Below(20)));
  }
  if (page == "MAIN" || page == "JOURNAL" || Percent(5)) return Input(work) + pause;
  return Input("key " + OneOf({"Space", "Space", "Return"})) + pause;
}

std::string Monkey::LogOn() {
  if (role_ == Role::kTeacher) {
    const std::string box = Input("key Ctrl+T") + "wait 200\n";
    return box + Type(std::string(kPassword) + '\r');
  }
  if (Percent(40)) return Input("doubleclick " + AnyPlace());
  if (Percent(50)) return Input("click " + AnyPlace());
  return Type(OneOf({"Ann\tLee\r", "Bob\tRay\r", "Cleo\tDay\r", "Dan\tFox\r", "New\tKid\r"}));
}

// Now and then he slips.
std::string Monkey::Type(const std::string& text) {
  const int pace = Below(4) * 50;
  std::string steps;
  for (const char ch : text) {
    if (Below(1000) < wildness_) steps += Input("key " + AnyKey());
    if (pace > 0) steps += "wait " + std::to_string(pace) + "\n";
    steps += Input(ch == ' '    ? "key Space"
                   : ch == '\r' ? "key Return"
                   : ch == '\t' ? "key Tab"
                                : std::string("type ") + ch);
  }
  return steps;
}

// --- What nobody asked for

std::string Monkey::Fidget() {
  const int move = Below(100);
  std::string steps;
  if (move < 45) {
    steps = AnyInput();
  } else if (move < 75) {  // as on a slow computer
    steps = AnyInput();
    for (int more = Below(3); more >= 0; --more) steps += "and " + AnyInput();
  } else if (move < 82) {
    steps = Drag();
  } else if (move < 88) {
    steps = Hold();
  } else if (move < 93) {
    steps = UseMenu();
  } else if (move < 99) {  // another program takes the keyboard, at the worst moment
    steps = AnyInput();
    steps += (Percent(50) ? "and " : "") + Input("leave");
    steps += Pause(1000);
    steps += Input("return");
  } else {
    steps = Pause(20'000);
  }
  return Percent(50) ? steps + Pause(300) : steps;
}

std::string Monkey::AnyInput() {
  const int kind = Below(100);
  if (kind < 30) return Input("click " + AnyPlace());
  if (kind < 38) return Input("doubleclick " + AnyPlace());
  if (kind < 40) return Input("rightclick " + AnyPlace());
  if (kind < 44) return Input("move " + AnyPlace());
  if (kind < 46) return Input("wheel " + std::to_string(Below(9) - 4));
  if (kind < 47) return Input(OneOf({"close", "close", "start", "key Alt+F4"}));
  if (kind < 49) return Input("key CapsLock");
  if (kind < 62) return Input("key " + AnyShortcut());
  return Input("key " + AnyKey());
}

// A key that repeats, or one that is down while something else happens.
std::string Monkey::Hold() {
  const std::string key = Percent(40) ? OneOf({"Alt", "Shift", "Ctrl", "Space"}) : AnyKey();
  std::string steps = Input("hold " + key);
  steps += Pause(1500);
  steps += Percent(50) ? Input("repeat " + key + " " + std::to_string(1 + Below(80))) : AnyInput();
  return steps + Input("release " + key);
}

std::string Monkey::UseMenu() {
  const int x = Below(250);
  const bool byKeys = Percent(50);
  std::string steps =
      Input(byKeys ? "key " + OneOf({"Alt", "F10"}) : "click " + At(x, kMenuBarHeight / 2));
  for (int moves = Below(5); moves > 0; --moves) {
    steps += Input("key " + OneOf({"Down", "Down", "Up", "Right"}));
  }
  return steps + Input(byKeys ? "key Return" : "click " + At(x + 20, kMenuBarHeight + Below(120)));
}

std::string Monkey::Drag() {
  std::string steps = Input("press " + AnyPlace());
  steps += Input("move " + AnyPlace());
  if (Percent(30)) steps += Input("key " + AnyKey());
  steps += Pause(600);
  const int x = Below(host::kScreenWidth + 200) - 100;  // also beside the picture
  const int y = Below(host::kScreenHeight + 200) - 100;
  return steps + Input("drop " + (Percent(70) ? AnyPlace() : At(x, y)));
}

// --- What there is to press

const IControl* Monkey::AnyControl() {
  SWindow* const window = GetFrontWindow();
  if (!window) return nullptr;
  std::vector<const IControl*> usable;
  for (const IControl* control : window->GetCtrlManager().GetControls()) {
    if (control->IsVisible() && control->IsEnabled() && !control->GetBounds().IsEmpty()) {
      usable.push_back(control);
    }
  }
  return usable.empty() ? nullptr : usable[Below(static_cast<int>(usable.size()))];
}

std::string Monkey::AnyPlace() {
  SRect area(0, kMenuBarHeight, host::kScreenWidth, host::kScreenHeight);
  if (const IControl* control = AnyControl(); control && Percent(85)) {
    area = control->GetBounds();
    GetFrontWindow()->ClientToScreen(area);
  }
  const int x = area.left + Below(area.GetWidth());
  const int y = Below(area.GetHeight());
  return At(x, area.top + (Percent(30) ? y / 4 : y));  // the rows of a short list are at its top
}

std::string Monkey::AnyShortcut() {
  const IControl* const control = AnyControl();
  const uint16_t word = control ? control->GetShortcutKey() : 0;
  const int code = word & 0xFF;
  if (!IsCharacterKey(code)) return "Alt+" + std::string(1, static_cast<char>('A' + Below(26)));
  return ShortcutText({word}, static_cast<uint8_t>(code)).c_str();
}

std::string Monkey::AnyKey() {
  constexpr std::string_view kSigns = "abcdefghijklmnopqrstuvwxyz0123456789.,;'/\\[]-=`";
  const std::string sign(1, kSigns[Below(kSigns.size())]);
  const int kind = Below(100);
  if (kind < 30) return sign;
  if (kind < 35) return "Shift+" + sign;
  if (kind < 45) return "Ctrl+" + OneOf({"A", "C", "V", "X", "Z", "S", "O", "N", "P", "T", "End"});
  if (kind < 50) return "F" + std::to_string(1 + Below(12));
  if (kind < 57) return "Shift+" + OneOf({"Tab", "Left", "Right", "Up", "Down", "Home", "End"});
  if (kind < 75) {
    return OneOf({"Up", "Down", "Left", "Right", "Home", "End", "PageUp", "PageDown", "Delete"});
  }
  return OneOf({"Return", "Return", "Enter", "Escape", "Tab", "Tab", "Space", "Backspace", "Alt"});
}

std::string Monkey::Input(const std::string& step) {
  ++inputs_;
  return step + "\n";
}
