// Time. Every wait of the program goes through Wait, nobody loops on the time: so tests can run
// hours of a lesson in a moment.
#pragma once

#include <cstdint>

namespace host {

struct LocalTime {
  int year = 1970;
  int month = 1;  // 1 to 12
  int day = 1;
  int hour = 0;
  int minute = 0;
  int second = 0;
  int weekday = 4;  // 0 is Sunday
};
// Takes seconds since 1970 (UTC).
LocalTime ToLocalTime(int64_t unixTime);

class Clock {
 public:
  virtual ~Clock() = default;
  // Milliseconds since some moment; never goes back.
  virtual int64_t Now() = 0;
  virtual void Wait(int64_t milliseconds) = 0;
  // Seconds since 1970 (UTC).
  virtual int64_t UnixTime() = 0;
};

// Stands still while code runs and moves only when somebody waits.
class TestClock : public Clock {
 public:
  explicit TestClock(int64_t unixTime = 1'000'000'000) : start_(unixTime) {}
  int64_t Now() override { return now_; }
  void Wait(int64_t milliseconds) override { now_ += milliseconds > 0 ? milliseconds : 0; }
  int64_t UnixTime() override { return start_ + now_ / 1000; }

 private:
  int64_t start_;
  int64_t now_ = 0;
};

// The clock that everybody uses: the system's, or the one that was set. Null brings the system's
// back. The caller keeps the clock and lets it live longer than its use.
Clock& TheClock();
void SetClock(Clock* clock);

inline int64_t Now() { return TheClock().Now(); }
inline void Wait(int64_t milliseconds) { TheClock().Wait(milliseconds); }
inline LocalTime GetLocalTime() { return ToLocalTime(TheClock().UnixTime()); }

}  // namespace host
