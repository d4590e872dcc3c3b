#include "host/desktop/desktop.h"

#include <cassert>

#include "host/base/clock.h"

namespace host {
namespace {

constexpr int64_t kGlance = 150;      // ms: nobody notices something new more quickly
constexpr int64_t kAgain = 300;       // between presses of one key in succession
constexpr int64_t kSearch = 2000;     // a beginner looks that long for the next key of a text
constexpr int64_t kHammering = 1500;  // whoever goes on for longer has seen what is in front

Desktop* current = nullptr;
std::vector<const Place*> places;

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
  // Shift and the like do nothing alone, and the way out is always open.
  const bool isKey = event.kind == Event::Kind::kKeyDown && !event.repeated &&
                     event.key != kKeyEscape && event.key < kKeyShift;
  if (!isKey && event.kind != Event::Kind::kButtonDown) return false;

  const bool writes = static_cast<uint8_t>(event.character) >= ' ' &&
                      !(event.modifiers & (kWithControl | kWithAlt));
  const bool isSame = event.key == pressedKey_;  // clicks have none
  const int64_t pause = wasLetter_ && writes ? kSearch : wasLetter_ || isSame ? kAgain : 0;
  const bool goesOn = event.clicks > 1 || Now() - pressedAt_ < pause;
  pressedAt_ = Now();
  pressedKey_ = event.key;
  wasLetter_ = writes && event.character != ' ';
  const bool isMeant = isKey && !isAsked;
  if (!goesOn || isMeant) runBegan_ = pressedAt_;
  return !isMeant && runBegan_ < Place::SeenAt() && pressedAt_ < Place::SeenAt() + kHammering;
}

Place::Place(const std::string& name) : name_(name), openedAt_(Now()) { places.push_back(this); }

Place::~Place() { std::erase(places, this); }

std::string Place::InFront() { return places.empty() ? "" : places.back()->name_; }

int64_t Place::SeenAt() { return places.empty() ? 0 : places.back()->openedAt_ + kGlance; }

}  // namespace host
