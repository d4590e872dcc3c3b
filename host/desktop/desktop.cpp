#include "host/desktop/desktop.h"

#include <cassert>

namespace host {
namespace {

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

Place::Place(const std::string& name) : name_(name) { places.push_back(this); }

Place::~Place() { std::erase(places, this); }

std::string Place::InFront() { return places.empty() ? "" : places.back()->name_; }

}  // namespace host
