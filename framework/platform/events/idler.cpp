#include "framework/platform/events/idler.h"

#include <algorithm>
#include <list>

#include "host/base/clock.h"

namespace {

constexpr int64_t kShortestPass = 20;  // ms between passes that only serve "in every pass"

struct Entry {
  int64_t due;
  int32_t interval;
  SIdler* idler;
};

struct Idlers {
  std::list<Entry> entries;  // the one started last comes first
  bool passGoesOn = false;   // cleared by any start or stop, which may have freed an entry
  int64_t lastPass = 0;
};

Idlers& TheIdlers() {
  static auto& idlers = *new Idlers;
  return idlers;
}

}  // namespace

SIdler::~SIdler() { StopIdler(this); }

void StartIdler(SIdler* idler, int32_t intervalMs) {
  StopIdler(idler);
  const int32_t interval = std::max(intervalMs, 0);
  TheIdlers().entries.push_front({host::Now() + interval, interval, idler});
}

void StopIdler(SIdler* idler) {
  TheIdlers().passGoesOn = false;
  TheIdlers().entries.remove_if([idler](const Entry& entry) { return entry.idler == idler; });
}

void RunIdlers() {
  Idlers& idlers = TheIdlers();
  const int64_t now = host::Now();
  idlers.passGoesOn = true;
  idlers.lastPass = now;
  for (Entry& entry : idlers.entries) {
    if (entry.due > now) continue;
    entry.due = now + entry.interval;
    entry.idler->Idle();
    if (!idlers.passGoesOn) return;
  }
  idlers.passGoesOn = false;
}

std::optional<int64_t> NextIdlerDue() {
  const Idlers& idlers = TheIdlers();
  std::optional<int64_t> next;
  for (const Entry& entry : idlers.entries) {
    const int64_t due = entry.interval > 0 ? entry.due : idlers.lastPass + kShortestPass;
    next = std::min(next.value_or(due), due);
  }
  return next;
}
