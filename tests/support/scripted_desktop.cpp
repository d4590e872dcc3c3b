#include "tests/support/scripted_desktop.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <limits>
#include <sstream>
#include <utility>

#include "host/base/text.h"
#include "host/desktop/keys.h"
#include "host/desktop/message_box.h"
#include "host/desktop/picture_file.h"

namespace host {
namespace {

constexpr int64_t kReading = 460;      // ms: how long somebody looks at something new
constexpr int64_t kBetweenSteps = 10;  // ms: nobody's hand is faster
constexpr int64_t kPatience = 60'000;
constexpr int64_t kForever = std::numeric_limits<int64_t>::max() / 2;
constexpr int kMostStandstills = 1'000'000;

struct NamedKey {
  const char* name;
  Key key;
};

constexpr NamedKey kKeys[] = {
    {"Escape", kKeyEscape}, {"Backspace", kKeyBackspace}, {"Delete", kKeyDelete},
    {"Tab", kKeyTab},       {"Return", kKeyReturn},       {"Enter", kKeyEnter},
    {"Up", kKeyUp},         {"Down", kKeyDown},           {"Left", kKeyLeft},
    {"Right", kKeyRight},   {"Home", kKeyHome},           {"End", kKeyEnd},
    {"PageUp", kKeyPageUp}, {"PageDown", kKeyPageDown},   {"Insert", kKeyInsert},
    {"Space", kKeySpace},   {"Shift", kKeyShift},         {"Ctrl", kKeyControl},
    {"Alt", kKeyAlt},       {"CapsLock", kKeyCapsLock},
};

Key KeyNamed(const std::string& name) {
  for (const NamedKey& key : kKeys) {
    if (EqualNoCase(name, key.name)) return key.key;
  }
  if (name.size() == 1) return KeyOfCharacter(name[0]);
  int number = 0;
  if (name.size() > 1 && ToUpper(name[0]) == 'F') number = std::atoi(name.c_str() + 1);
  return number >= 1 && number <= 12 ? CountedKey(kKeyF1, number - 1) : kKeyNone;
}

uint16_t ModifierOf(Key key) {
  return key == kKeyShift     ? kWithShift
         : key == kKeyControl ? kWithControl
         : key == kKeyAlt     ? kWithAlt
                              : 0;
}

constexpr std::pair<std::string_view, Event::Kind> kWindowSteps[] = {
    {"leave", Event::Kind::kDeactivate},
    {"return", Event::Kind::kActivate},
    {"close", Event::Kind::kCloseRequest},
    {"start", Event::Kind::kOpen},
};

constexpr std::string_view kShifted = "~!@#$%^&*()_+{}|:\"<>?";
constexpr std::string_view kUnshifted = "`1234567890-=[]\\;',./";

// The sign that a key writes on an American keyboard; 0 when it writes none.
char SignOf(Key key, uint16_t modifiers) {
  char sign = 0;
  for (int c = ' '; c < 0x7F && sign == 0; ++c) {
    if (KeyOfCharacter(static_cast<char>(c)) == key) sign = ToLower(static_cast<char>(c));
  }
  const bool shift = modifiers & kWithShift;
  if (sign >= 'a' && sign <= 'z') {
    return shift != bool(modifiers & kWithCapsLock) ? ToUpper(sign) : sign;
  }
  const size_t place = kUnshifted.find(sign);
  return shift && place != std::string_view::npos ? kShifted[place] : sign;
}

std::string Trimmed(const std::string& text) {
  const size_t start = text.find_first_not_of(" \t\r");
  return start == std::string::npos
             ? ""
             : text.substr(start, text.find_last_not_of(" \t\r") - start + 1);
}

// Takes a number off the end of a text, if there is one behind a blank.
int64_t TakeNumber(std::string* text, int64_t otherwise) {
  const size_t blank = text->find_last_of(' ');
  const char* start = text->data() + (blank == std::string::npos ? 0 : blank + 1);
  int64_t number = 0;
  const auto [end, error] = std::from_chars(start, text->data() + text->size(), number);
  if (error != std::errc() || end != text->data() + text->size()) return otherwise;
  text->resize(blank == std::string::npos ? 0 : blank);
  return number;
}

}  // namespace

// --- Devices ---

class ScriptedDesktop::Speaker : public SoundDevice {
 public:
  bool IsThere() const override { return there; }

  void Advance(int64_t milliseconds) {
    if (!IsOpen()) return;
    owed_ += milliseconds * Rate();
    const size_t size = static_cast<size_t>(owed_ / 1000) * (static_cast<size_t>(Bits()) / 8);
    owed_ %= 1000;
    recording.resize(recording.size() + size);
    Read(recording.data() + recording.size() - size, size);
  }

  bool there = true;
  std::vector<std::byte> recording;

 protected:
  bool Start(int32_t, int32_t) override {
    owed_ = 0;
    return there;
  }
  void Stop() override {}

 private:
  int64_t owed_ = 0;  // thousandths of samples
};

class ScriptedDesktop::Clock : public host::Clock {
 public:
  explicit Clock(Speaker& sound) : sound_(sound) { SetClock(this); }
  ~Clock() override { SetClock(nullptr); }
  int64_t Now() override {
    Wait(slowness);
    return now_;
  }
  int64_t UnixTime() override { return 1'000'000'000 + int64_t{86'400} * day + now_ / 1000; }

  // A block that ends is reported at its end, even within a longer wait.
  void Wait(int64_t milliseconds) override {
    while (milliseconds > 0) {
      const int64_t soundEnd = sound_.TimeToNextEnd();
      const int64_t step = soundEnd > 0 ? std::min(milliseconds, soundEnd) : milliseconds;
      now_ += step;
      sound_.Advance(step);
      milliseconds -= step;
    }
  }

  int day = 0;
  int64_t slowness = 0;  // ms that pass with each look at the time

 private:
  Speaker& sound_;
  int64_t now_ = 1'000'000;
};

class ScriptedDesktop::PdfFolder : public Printer {
 public:
  PdfFolder() {
    std::string pattern = std::filesystem::temp_directory_path() / "printed-XXXXXX";
    folder_ = mkdtemp(pattern.data());
  }
  ~PdfFolder() override {
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
  }
  std::vector<PrintQueue> FindQueues() override { return {{"Test", paper}}; }

  Paper paper = kLetterPaper;
  std::vector<std::string> printed;

 protected:
  std::string NewFile(const std::string&, const PrintQueue&) override {
    return folder_ / (std::to_string(++count_) + ".pdf");
  }
  Delivery Send(const std::string& path, const std::string&, const PrintQueue&) override {
    printed.push_back(path);
    return {true, path};
  }

 private:
  std::filesystem::path folder_;
  int count_ = 0;
};

// --- Set-up ---

ScriptedDesktop::ScriptedDesktop(const std::string& script)
    : sound_(std::make_unique<Speaker>()), printer_(std::make_unique<PdfFolder>()) {
  clock_ = std::make_unique<Clock>(*sound_);
  Append(script);
}

ScriptedDesktop::~ScriptedDesktop() = default;

void ScriptedDesktop::Append(const std::string& script) {
  std::istringstream lines(script);
  for (std::string line; std::getline(lines, line);) {
    ++lines_;
    line = Trimmed(line.substr(0, line.find('#')));
    if (line.empty()) continue;
    const bool isJoined = line.starts_with("and ");
    if (isJoined) line = Trimmed(line.substr(4));
    const size_t blank = std::min(line.find(' '), line.size());
    if (steps_.empty()) stepBegan_ = Now();
    const auto place = added_ > 0 ? steps_.begin() + static_cast<int64_t>(added_++) : steps_.end();
    steps_.insert(place, {lines_, line.substr(0, blank), Trimmed(line.substr(blank)), isJoined});
    endTold_ = false;
  }
}

void ScriptedDesktop::OnCheck(const std::string& name, std::function<void()> function) {
  checks_[name] = std::move(function);
}

void ScriptedDesktop::SetDay(int day) { clock_->day = day; }
const std::vector<std::byte>& ScriptedDesktop::Recording() const { return sound_->recording; }
void ScriptedDesktop::SetHasSound(bool hasSound) { sound_->there = hasSound; }
const std::vector<std::string>& ScriptedDesktop::Printed() const { return printer_->printed; }
void ScriptedDesktop::SetPaper(const Paper& paper) { printer_->paper = paper; }
SoundDevice& ScriptedDesktop::Sound() { return *sound_; }
Printer& ScriptedDesktop::GetPrinter() { return otherPrinter_ ? *otherPrinter_ : *printer_; }

bool ScriptedDesktop::OpenWindow(const std::string& title) {
  title_ = title;
  return true;
}

void ScriptedDesktop::Present() {
  if (!screen_.Compose().empty()) ++presented_;
  // Nobody waits for the program's work, but a check does not go on with the script by itself.
  if (clock_->slowness > 0 && !isPerforming_) PerformNext();
}

Colour ScriptedDesktop::PixelAt(Point point) {
  Present();
  const uint32_t c = screen_.Picture()[point.y * kScreenWidth + point.x];
  return (c & 0xFF) << 16 | (c & 0xFF00) | c >> 16;
}

void ScriptedDesktop::Fail(const std::string& message) const {
  std::string place = Place::InFront();
  if (place.empty()) place = "nothing that has a name";
  std::fprintf(stderr, "\nThe script of this test failed: %s\nOpen is: %s\n", message.c_str(),
               place.c_str());
  std::fflush(nullptr);
  std::_Exit(1);
}

// --- Time ---

std::optional<Event> ScriptedDesktop::NextEvent() {
  if (posted_.empty()) return std::nullopt;
  std::optional<Event> event = std::move(posted_.front());
  posted_.pop_front();
  return event;
}

void ScriptedDesktop::Wait(int64_t until) {
  Present();
  if (!posted_.empty() || PerformNext() || !posted_.empty()) return;

  const int64_t soundEnd = sound_->TimeToNextEnd();
  const int64_t next = std::min(
      {until, std::max(NextStepTime(), Now() + 1), soundEnd < 0 ? kForever : Now() + soundEnd});
  if (next >= kForever) Fail("the program waits, and nothing will ever come");

  standstills_ = next > Now() ? 0 : standstills_ + 1;
  if (standstills_ > kMostStandstills) Fail("the program goes round without letting time pass");
  clock_->Wait(next - Now());
}

// When the script has to be looked at again, if the program does nothing before.
int64_t ScriptedDesktop::NextStepTime() const {
  if (lines_ == 0) return kForever;
  int64_t pause = kBetweenSteps;
  if (steps_.empty()) {
    if (endTold_) pause = kPatience;
  } else if (steps_.front().verb == "wait") {
    std::string rest = steps_.front().rest;
    pause = TakeNumber(&rest, 0);
  } else if (steps_.front().verb == "type") {
    pause = pace_;
  } else if (steps_.front().verb == "open") {
    pause = Place::SeenAt() + kReading - stepBegan_;
  }
  return stepBegan_ + std::max(pause, kBetweenSteps);
}

// True when something happened that the program should see to. A check may open a box, which waits
// for the steps behind it.
bool ScriptedDesktop::PerformNext() {
  if (lines_ == 0 || Now() - stepBegan_ < kBetweenSteps) return false;
  const bool wasPerforming = std::exchange(isPerforming_, true);
  const bool hasHappened = PerformSteps();
  isPerforming_ = wasPerforming;
  return hasHappened;
}

bool ScriptedDesktop::PerformSteps() {
  if (steps_.empty()) {
    if (endTold_ && Now() - stepBegan_ >= kPatience) Fail("the program doesn't end");
    if (endTold_) return false;
    endTold_ = true;
    clock_->slowness = 0;  // so that long work can end in time
    stepBegan_ = Now();
    Tell({.kind = Event::Kind::kSessionEnd});
    return true;
  }
  const Step step = steps_.front();
  if (!Perform(step)) return false;
  steps_.erase(steps_.begin());
  stepBegan_ = Now();
  while (!steps_.empty() && steps_.front().isJoined && Perform(Step(steps_.front()))) {
    steps_.erase(steps_.begin());
  }
  return true;
}

// --- Steps ---

// False when its time has not come.
bool ScriptedDesktop::Perform(const Step& step) {
  std::string rest = step.rest;
  const auto where = "line " + std::to_string(step.line) + ", \"" + step.verb + " " + rest + "\"";
  const int64_t waited = Now() - stepBegan_;

  if (step.verb == "wait") return waited >= TakeNumber(&rest, 0);
  if (step.verb == "open") {
    const int64_t limit = TakeNumber(&rest, kPatience);
    if (EqualNoCase(Place::InFront(), rest)) {
      reachedIn_ = stepBegan_;
      return Now() >= Place::SeenAt() + kReading;
    }
    if (reachedIn_ == stepBegan_) return true;
    if (waited > limit) Fail(where + " never came true");
    return false;
  }
  if (step.verb == "if") {
    std::istringstream words(rest);
    Step then{step.line, "", "", false};
    std::string place;
    words >> place >> then.verb;
    std::getline(words >> std::ws, then.rest);
    return !EqualNoCase(Place::InFront(), place) || Perform(then);
  }
  if (step.verb == "answer") {  // taken by `Ask`
    if (waited > kPatience) Fail(where + ": nobody asked");
    return false;
  }
  if (step.verb == "check") {
    const auto check = checks_.find(rest);
    if (check == checks_.end()) Fail(where + ": there is no such check");
    added_ = 1;
    check->second();
    added_ = 0;
    return true;
  }
  if (step.verb == "picture") {
    const char* folder = std::getenv("TEST_PICTURES");
    if (!folder && !rest.starts_with('/')) return true;
    const std::string path = rest.starts_with('/') ? rest : std::string(folder) + "/" + rest;
    if (!SavePicture(path, screen_.Picture(), kScreenWidth, kScreenHeight)) {
      Fail(where + ": the picture can't be written");
    }
    return true;
  }
  if (step.verb == "pace") {
    pace_ = TakeNumber(&rest, 0);
    return true;
  }
  if (step.verb == "slow") {
    clock_->slowness = TakeNumber(&rest, 0);
    return true;
  }
  for (const auto& [verb, kind] : kWindowSteps) {
    if (step.verb != verb) continue;
    Tell({.kind = kind, .text = rest});
    return true;
  }
  if (step.verb == "type") return PerformTyping(step);
  if (PerformKey(step) || PerformPointer(step)) return true;
  Fail(where + ": there is no such step");
}

// One character at a time.
bool ScriptedDesktop::PerformTyping(const Step& step) {
  if (step.rest.empty()) return true;
  if (Now() - stepBegan_ < pace_) return false;
  const char c = step.rest[0];
  const size_t shifted = kShifted.find(c);
  const bool shift = (c >= 'A' && c <= 'Z') || shifted != std::string_view::npos;
  const Key key = KeyOfCharacter(shifted == std::string_view::npos ? c : kUnshifted[shifted]);
  if (shift) PressKey(kKeyShift, 0);
  PressKey(key, c);
  ReleaseKey(key);
  if (shift) ReleaseKey(kKeyShift);
  steps_.front().rest.erase(0, 1);
  stepBegan_ = Now();
  return steps_.front().rest.empty();
}

bool ScriptedDesktop::PerformKey(const Step& step) {
  const bool known =
      step.verb == "key" || step.verb == "hold" || step.verb == "release" || step.verb == "repeat";
  if (!known) return false;
  std::string rest = step.rest;
  const int64_t repeats = step.verb == "repeat" ? TakeNumber(&rest, 1) : 0;

  std::vector<Key> keys;  // "Ctrl+Shift+A"; a "+" at the end is the key itself
  for (size_t start = 0; start < rest.size();) {
    const size_t plus = std::min(rest.find('+', start + 1), rest.size());
    keys.push_back(KeyNamed(rest.substr(start, plus - start)));
    if (keys.back() == kKeyNone) Fail("line " + std::to_string(step.line) + ": no such key");
    start = plus + 1;
  }
  for (const Key key : keys) {
    if (step.verb == "release") break;
    const uint16_t own = ModifierOf(key);
    const bool commands = modifiers_ & (kWithControl | kWithAlt);
    const char sign = own || commands ? '\0' : SignOf(key, modifiers_);
    const char character = sign ? sign : ControlCharacterOf(key, modifiers_);
    if (repeats == 0) PressKey(key, character);
    for (int64_t i = 0; i < repeats; ++i) PressKey(key, character, true);
  }
  if (step.verb == "key" || step.verb == "release") {
    for (auto key = keys.rbegin(); key != keys.rend(); ++key) ReleaseKey(*key);
  }
  return true;
}

void ScriptedDesktop::PressKey(Key key, char character, bool repeated) {
  modifiers_ |= ModifierOf(key);
  if (key == kKeyCapsLock && !repeated) modifiers_ ^= kWithCapsLock;
  held_[key] = true;
  Tell({.kind = Event::Kind::kKeyDown, .key = key, .character = character, .repeated = repeated});
}

void ScriptedDesktop::ReleaseKey(Key key) {
  modifiers_ &= static_cast<uint16_t>(~ModifierOf(key));
  held_[key] = false;
  Tell({.kind = Event::Kind::kKeyUp, .key = key});
}

bool ScriptedDesktop::PerformPointer(const Step& step) {
  std::istringstream numbers(step.rest);
  if (step.verb == "wheel") {
    int32_t notches = 0;
    numbers >> notches;
    Tell({.kind = Event::Kind::kWheel, .wheel = notches * 120});
    return true;
  }
  const bool right = step.verb == "rightclick";
  const bool twice = step.verb == "doubleclick";
  const bool whole = step.verb == "click" || right || twice;
  const bool press = whole || step.verb == "press";
  const bool drop = whole || step.verb == "drop";
  if (!press && !drop && step.verb != "move") return false;

  numbers >> pointer_.x >> pointer_.y;
  Tell({.kind = Event::Kind::kPointerMove});
  for (uint8_t clicks = 1; clicks <= (twice ? 2 : 1); ++clicks) {
    if (press) Tell({.kind = Event::Kind::kButtonDown, .right = right, .clicks = clicks});
    if (drop) Tell({.kind = Event::Kind::kButtonUp, .right = right, .clicks = clicks});
  }
  return true;
}

void ScriptedDesktop::Tell(Event event) {
  event.modifiers = modifiers_;
  event.position = pointer_;
  Post(event);
}

Answer ScriptedDesktop::Ask(const Question& question) {
  if (steps_.empty() || steps_.front().verb != "answer") return RunMessageBox(*this, question);
  const Step step = steps_.front();
  steps_.erase(steps_.begin());
  stepBegan_ = Now();
  constexpr std::pair<const char*, Answer> kAnswers[] = {{"Ok", Answer::kOk},
                                                         {"Cancel", Answer::kCancel},
                                                         {"Yes", Answer::kYes},
                                                         {"No", Answer::kNo},
                                                         {"Retry", Answer::kRetry}};
  for (const auto& [name, answer] : kAnswers) {
    if (EqualNoCase(step.rest, name)) return answer;
  }
  Fail("line " + std::to_string(step.line) + ": there is no such answer");
}

}  // namespace host
