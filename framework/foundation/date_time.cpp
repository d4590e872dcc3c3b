#include "framework/foundation/date_time.h"

namespace {

constexpr int kFirstYear = 1904;
constexpr int64_t kSecondsPerDay = 86400;

constexpr const char* kMonths[] = {"January",   "February", "March",    "April",
                                   "May",       "June",     "July",     "August",
                                   "September", "October",  "November", "December"};
constexpr const char* kWeekdays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                     "Thursday", "Friday", "Saturday"};
constexpr int kDaysBefore[] = {0, 31, 59, 90, 120, 151, 181, 212, 243, 273, 304, 334};

SString FormatDate(const host::LocalTime& time, uint32_t form) {
  SString text;
  if (form == kShortDate) return text.Format("%d/%d/%d", time.month, time.day, time.year);
  const SString month = kMonths[time.month - 1];
  return text.Format("%s, %s %d, %d", kWeekdays[time.weekday],
                     form == kLongDate ? month : month.Left(3), time.day, time.year);
}

SString FormatTime(const host::LocalTime& time, bool withSeconds) {
  SString text;
  text.Format("%d:%02d", time.hour % 12 == 0 ? 12 : time.hour % 12, time.minute);
  if (withSeconds) text += SString().Format(":%02d", time.second);
  return text + (time.hour < 12 ? " AM" : " PM");
}

}  // namespace

SDateTime SDateTime::Now() {
  const host::LocalTime now = host::GetLocalTime();
  return FromFields(now.year, now.month, now.day, now.hour, now.minute, now.second);
}

SDateTime SDateTime::FromFields(int year, int month, int day, int hour, int minute, int second) {
  if (year < kFirstYear) return SDateTime(1);
  if (month < 1 || month > 12) month = 1;
  const bool isLeapYear = year % 4 == 0;  // true of every year from 1904 to 2040
  int64_t days = int64_t{365} * (year - kFirstYear) + (year - kFirstYear + 3) / 4;
  days += kDaysBefore[month - 1] + (isLeapYear && month > 2) + day - 1;
  const int64_t seconds = days * kSecondsPerDay + (int64_t{hour} * 60 + minute) * 60 + second;

  // The ends of the range stand for "no date" and "changed now".
  if (seconds > Max.value_) return Zero;
  if (seconds == Max.value_) return SDateTime(Max.value_ - 1);
  return SDateTime(seconds < 1 ? 1 : static_cast<uint32_t>(seconds));
}

SString SDateRec::Format(uint32_t flags) const {
  const uint32_t date = flags & kLongDate;
  const uint32_t clock = flags & (kTimeWithoutSeconds | kTimeWithSeconds);
  SString text;
  if (date) text = FormatDate(time, date);
  if (date && clock) text += ' ';
  if (clock) text += FormatTime(time, clock != kTimeWithoutSeconds);
  return text;
}

SString FormatCurrentDate(uint32_t flags) {
  SDateRec now;
  now.SetToNow();
  return now.Format(flags);
}

void SStopwatch::Start() {
  if (running_) return;
  running_ = true;
  startedAt_ = host::Now();
}

void SStopwatch::Stop() {
  if (running_) elapsed_ += host::Now() - startedAt_;
  running_ = false;
}

uint32_t SStopwatch::GetElapsed(bool startIfStopped) {
  if (startIfStopped) Start();
  return static_cast<uint32_t>(elapsed_ + (running_ ? host::Now() - startedAt_ : 0));
}

void SStopwatch::Restart() {
  elapsed_ = 0;
  startedAt_ = host::Now();
}
