#include "engines/tables/column.h"

#include <charconv>
#include <chrono>
#include <cmath>

#include "host/base/clock.h"
#include "host/base/text.h"

namespace tables {
namespace {

// Two or four digits of a date; -1 when there is anything else.
int Digits(std::string_view text) {
  int value = 0;
  for (char c : text) {
    if (!host::IsDigit(c)) return -1;
    value = value * 10 + (c - '0');
  }
  return value;
}

std::string FormatDate(int year, unsigned month, unsigned day) {
  std::string text = "00000000";
  unsigned number = static_cast<unsigned>(year) * 10000 + month * 100 + day;
  for (int i = 7; i >= 0; --i, number /= 10) text[i] = static_cast<char>('0' + number % 10);
  return text;
}

// 1 January of the year 1, counted from 1970.
constexpr int32_t kFirstDay = -719162;

}  // namespace

std::string FormatNumber(double number, int width, int decimals) {
  if (!std::isfinite(number)) return {};
  char text[400];
  std::to_chars_result end{};
  // Nearly all columns hold whole numbers, which are written much faster as such.
  if (decimals == 0 && std::abs(number) < 1e15) {
    end = std::to_chars(text, text + sizeof text, std::llrint(number));
  } else {
    end = std::to_chars(text, text + sizeof text, number, std::chars_format::fixed, decimals);
  }
  const int length = static_cast<int>(end.ptr - text);
  if (end.ec != std::errc() || length > width) return {};
  return std::string(width - length, ' ').append(text, length);
}

double ToNumber(std::string_view text) {
  while (!text.empty() && (host::IsSpace(text[0]) || text[0] == '+')) text.remove_prefix(1);
  const char* end = text.data() + text.size();
  int64_t whole = 0;
  const auto read = std::from_chars(text.data(), end, whole);
  if (read.ec == std::errc() && (read.ptr == end || *read.ptr == ' ')) {
    return static_cast<double>(whole);
  }
  double number = 0;
  std::from_chars(text.data(), end, number);
  return std::isfinite(number) ? number : 0;
}

int32_t ToDay(std::string_view date) {
  if (date.size() != 8) return 0;
  const int year = Digits(date.substr(0, 4));
  const int month = Digits(date.substr(4, 2));
  const int day = Digits(date.substr(6, 2));
  if (year < 1 || month < 1 || day < 1) return 0;
  const std::chrono::year_month_day real{std::chrono::year(year),
                                         std::chrono::month(static_cast<unsigned>(month)),
                                         std::chrono::day(static_cast<unsigned>(day))};
  if (!real.ok()) return 0;
  return std::chrono::sys_days(real).time_since_epoch().count() - kFirstDay + 1;
}

std::string ToDate(int32_t day) {
  constexpr int32_t kLastDay = 3652059;  // 31 December 9999
  if (day < 1 || day > kLastDay) return std::string(8, ' ');
  const std::chrono::year_month_day date{
      std::chrono::sys_days(std::chrono::days(day + kFirstDay - 1))};
  return FormatDate(static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                    static_cast<unsigned>(date.day()));
}

std::string Today() {
  const host::LocalTime now = host::GetLocalTime();
  return FormatDate(now.year, static_cast<unsigned>(now.month), static_cast<unsigned>(now.day));
}

}  // namespace tables
