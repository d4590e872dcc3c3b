#include "host/desktop/desktop.h"

#include <cassert>
#include <cstdlib>

#include "host/base/clock.h"

namespace host {
namespace {

constexpr int64_t kGlance = 150;  // ms: nobody notices something new more quickly
constexpr int64_t kAgain = 600;   // between presses of keys in succession
constexpr int64_t kRead = 1500;   // whoever goes on with something needs that long to look up

Desktop* current = nullptr;
std::vector<Place*> places;

// Shift and the like do nothing alone.
bool IsPress(const Event& event) {
  return event.kind == Event::Kind::kButtonDown || event.kind == Event::Kind::kCloseRequest ||
         (event.kind == Event::Kind::kKeyDown && !event.repeated && event.key < kKeyShift);
}

bool IsPlainKey(const Event& event) {
  return event.kind == Event::Kind::kKeyDown && !(event.modifiers & (kWithControl | kWithAlt));
}

bool IsLetter(const Event& event) {
  return IsPlainKey(event) && static_cast<uint8_t>(event.character) > ' ';
}

// A click on a button that closes the window and the request that follows from it are one press.
bool AreSame(const Event& a, const Event& b) {
  return a.key == b.key && std::abs(a.position.x - b.position.x) <= kSpot &&
         std::abs(a.position.y - b.position.y) <= kSpot;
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
  if (!IsPress(event)) return false;
  const bool isKey = event.kind == Event::Kind::kKeyDown;
  const bool isMeant = isKey && (!isAsked || event.key == kKeyEscape);
  const bool goesOn = !isMeant && GoesOnWithRow(event);
  if (!goesOn) rowBegan_ = Now();
  // Only whoever types doesn't look up in that time.
  const bool hasRead = !IsLetter(pressed_) && Now() >= Place::SeenAt() + kRead;
  const bool isLeftOver = !isMeant && !hasRead && rowBegan_ < Place::SeenAt();

  // A blank alone may press a button.
  const bool isInText = goesOn && IsLetter(pressed_) && event.character == ' ';
  if (!isInText) pressed_ = event;
  const bool isBlind = isLeftOver && IsLetter(pressed_);
  rowEnds_ = Now() + (isKey && !isBlind ? kAgain : kRead);
  return isLeftOver;
}

void Desktop::DropPresses() {
  std::deque<Event> others;
  while (std::optional<Event> event = NextEvent()) {
    using enum Event::Kind;
    const bool isDropped =
        event->kind == kKeyDown || event->kind == kButtonDown || event->kind == kCloseRequest;
    isDropped ? void(IsLeftOver(*event)) : others.push_back(*event);
  }
  posted_ = std::move(others);
}

bool Desktop::GoesOnWithRow(const Event& event) const {
  if (Now() >= rowEnds_) return false;
  return IsLetter(pressed_) ? IsPlainKey(event) : AreSame(event, pressed_);
}

void Desktop::NobodyTookKey() {
  if (!IsLetter(pressed_) || Now() >= Place::SeenAt() + kRead) return;
  rowBegan_ = 0;
  rowEnds_ = Now() + kRead;
}

Place::Place(const std::string& name) : name_(name), seenAt_(Now() + kGlance) {
  places.push_back(this);
}

Place::~Place() {
  const bool wasInFront = places.back() == this;
  std::erase(places, this);
  if (wasInFront && !places.empty()) places.back()->seenAt_ = Now();  // it is known already
}

std::string Place::InFront() { return places.empty() ? "" : places.back()->name_; }

int64_t Place::SeenAt() { return places.empty() ? 0 : places.back()->seenAt_; }

}  // namespace host
