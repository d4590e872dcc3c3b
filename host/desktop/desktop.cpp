#include "host/desktop/desktop.h"

#include <cassert>
#include <cstdlib>

#include "host/base/clock.h"

namespace host {
namespace {

constexpr int64_t kGlance = 150;   // ms: nobody notices something new more quickly
constexpr int64_t kAgain = 300;    // between presses of one key in succession
constexpr int64_t kSearch = 2000;  // a beginner looks that long for the next key of a text
constexpr int64_t kRead = 1000;    // whoever does the same for longer has seen what is in front

constexpr int64_t kUnseen = 0;  // began a row that means nothing that is open

Desktop* current = nullptr;
std::vector<const Place*> places;
int64_t seenAt = 0;  // the one in front

bool AreOneSpot(Point a, Point b) {
  return std::abs(a.x - b.x) <= kSpot && std::abs(a.y - b.y) <= kSpot;
}

}  // namespace

Desktop& Desktop::Current() {
  assert(current);
  return *current;
}

Desktop::Desktop() { current = this; }

Desktop::~Desktop() {
  if (current == this) current = nullptr;
}

bool Desktop::IsLeftOver(const Event& event, bool isAsked) {
  // Shift and the like do nothing alone.
  const bool isKey =
      event.kind == Event::Kind::kKeyDown && !event.repeated && event.key < kKeyShift;
  if (!isKey && event.kind != Event::Kind::kButtonDown) return false;

  const int64_t pause = Now() - pressedAt_;
  const bool isPlain = !(event.modifiers & (kWithControl | kWithAlt));
  const bool writes = isPlain && static_cast<uint8_t>(event.character) >= ' ';
  const bool followsLetter = isKey && isPlain && wasLetter_;
  const bool isTyped = followsLetter && (writes || rowBegan_ == kUnseen);
  const bool isAgain = isKey ? (followsLetter || event.key == pressedKey_) && pause < kAgain
                             : pressedKey_ == kKeyNone && AreOneSpot(event.position, pressedSpot_);
  const bool goesOn = isTyped ? pause < kSearch : isAgain && Now() < Place::SeenAt() + kRead;
  const bool isMeant = isKey && (!isAsked || event.key == kKeyEscape);  // the way out is open
  if (!goesOn || isMeant) rowBegan_ = Now();
  pressedAt_ = Now();
  pressedKey_ = event.key;
  pressedSpot_ = event.position;
  wasLetter_ = writes && (event.character != ' ' || rowBegan_ == kUnseen);
  return !isMeant && rowBegan_ < Place::SeenAt();
}

void Desktop::NobodyTookKey() {
  if (wasLetter_ && Now() < Place::SeenAt() + kSearch) rowBegan_ = kUnseen;
}

Place::Place(const std::string& name) : name_(name) {
  places.push_back(this);
  seenAt = Now() + kGlance;
}

Place::~Place() {
  if (places.back() == this) seenAt = Now();  // what lies below is known
  std::erase(places, this);
}

std::string Place::InFront() { return places.empty() ? "" : places.back()->name_; }

int64_t Place::SeenAt() { return places.empty() ? 0 : seenAt; }

}  // namespace host
