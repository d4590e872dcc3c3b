#include "host/desktop/desktop.h"

#include <cassert>
#include <cstdlib>

#include "host/base/clock.h"

namespace host {
namespace {

constexpr int64_t kGlance = 150;  // ms: nobody notices something new more quickly
constexpr int64_t kAgain = 300;   // between presses of keys in succession
constexpr int64_t kRead = 1200;   // whoever goes on with something needs that long to look up

Desktop* current = nullptr;
std::vector<const Place*> places;
int64_t seenAt = 0;  // the one in front

// Shift and the like do nothing alone.
bool IsPress(const Event& event) {
  return event.kind == Event::Kind::kButtonDown ||
         (event.kind == Event::Kind::kKeyDown && !event.repeated && event.key < kKeyShift);
}

bool IsPlainKey(const Event& event) {
  return event.kind == Event::Kind::kKeyDown && !(event.modifiers & (kWithControl | kWithAlt));
}

// A blank may press a button instead.
bool IsLetter(const Event& event) {
  return IsPlainKey(event) && static_cast<uint8_t>(event.character) > ' ';
}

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
  if (!IsPress(event)) return false;
  if (!GoesOnWithRow(event)) rowBegan_ = Now();
  const bool isMeant = event.kind == Event::Kind::kKeyDown && (!isAsked || event.key == kKeyEscape);
  const bool isLeftOver = !isMeant && rowBegan_ < Place::SeenAt();
  pressed_ = event;
  rowEnds_ = Now() + (isLeftOver && IsLetter(event) ? kRead : kAgain);
  return isLeftOver;
}

bool Desktop::GoesOnWithRow(const Event& event) const {
  if (event.kind == Event::Kind::kButtonDown) {
    return pressed_.kind == event.kind && AreOneSpot(pressed_.position, event.position) &&
           Now() < Place::SeenAt() + kRead;
  }
  const bool isTyped = IsLetter(pressed_) && IsPlainKey(event);
  return (isTyped || event.key == pressed_.key) && Now() < rowEnds_;
}

void Desktop::NobodyTookKey() {
  if (!IsLetter(pressed_) || Now() >= Place::SeenAt() + kRead) return;
  rowBegan_ = 0;
  rowEnds_ = Now() + kRead;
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
