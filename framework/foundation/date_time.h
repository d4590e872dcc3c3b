// Dates, times and stopwatches.
#pragma once

#include <algorithm>
#include <compare>
#include <cstdint>

#include "framework/foundation/string.h"
#include "host/base/clock.h"

// A date and time in one number, as it is stored: seconds since the beginning of 1904, local time,
// up to 2040. Changes have such numbers, too, which only put them into an order.
class SDateTime {
 public:
  constexpr SDateTime() = default;
  explicit constexpr SDateTime(uint32_t value) : value_(value) {}

  static const SDateTime Zero;  // no date; never changed
  static const SDateTime Max;   // no date; changed and not stored yet

  static SDateTime Now();
  // What lies before 1904 becomes the first moment, what lies behind the end no date.
  static SDateTime FromFields(int year, int month, int day, int hour, int minute, int second);
  void SetToNow() { *this = Now(); }

  constexpr uint32_t GetValue() const { return value_; }
  // The moment one second later; the last one has no other behind it.
  constexpr SDateTime GetNext() const { return SDateTime(std::max(value_ + 1, value_)); }
  constexpr auto operator<=>(const SDateTime&) const = default;

 private:
  uint32_t value_ = 0;
};
inline constexpr SDateTime SDateTime::Zero{0};
inline constexpr SDateTime SDateTime::Max{0xFFFFFFFF};

// How a date and time are to be shown: one form of the date, one of the time, or both.
enum SDateFormat : uint32_t {
  kTimeWithoutSeconds = 1,        // 5:33 AM
  kTimeWithSeconds = 2,           // 5:33:07 AM
  kShortDate = 0x10000,           // 12/26/2026
  kLongDateShortMonth = 0x20000,  // Saturday, Dec 26, 2026
  kLongDate = 0x30000,            // Saturday, December 26, 2026
};

// A date and time in its parts.
struct SDateRec {
  host::LocalTime time;

  void SetToNow() { time = host::GetLocalTime(); }
  SString Format(uint32_t flags) const;
};
SString FormatCurrentDate(uint32_t flags);

// Measures milliseconds of the program's clock.
class SStopwatch {
 public:
  void Reset() { *this = SStopwatch(); }
  // Goes on where it was stopped.
  void Start();
  void Stop();
  void Pause() { Stop(); }
  uint32_t GetElapsed(bool startIfStopped = false);
  // From 0 again; goes on running, or goes on standing.
  void Restart();

  bool IsRunning() const { return running_; }

 private:
  bool running_ = false;
  int64_t elapsed_ = 0;
  int64_t startedAt_ = 0;
};
