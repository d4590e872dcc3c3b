#include "host/base/clock.h"

#include <time.h>

#include <chrono>
#include <thread>

namespace host {
namespace {

class SystemClock : public Clock {
 public:
  int64_t Now() override {
    using std::chrono::steady_clock;
    return std::chrono::duration_cast<std::chrono::milliseconds>(
               steady_clock::now().time_since_epoch())
        .count();
  }
  void Wait(int64_t milliseconds) override {
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
  }
  int64_t UnixTime() override { return time(nullptr); }
};

Clock* chosenClock = nullptr;

}  // namespace

Clock& TheClock() {
  static SystemClock systemClock;
  return chosenClock ? *chosenClock : systemClock;
}

void SetClock(Clock* clock) { chosenClock = clock; }

LocalTime ToLocalTime(int64_t unixTime) {
  const time_t seconds = unixTime;
  tm parts{};
  localtime_r(&seconds, &parts);
  return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour,
          parts.tm_min,         parts.tm_sec,     parts.tm_wday};
}

}  // namespace host
