#include "data/database/dates.h"

#include "data/database/texts.h"

SString FormatDbDate(const SString& date) {
  SString order = text::kDateOrder;
  order.MakeUpper();
  const SString separator = text::kDateSeparator;
  SString text;
  for (const char letter : order.view()) {
    const int start = letter == 'M' ? 4 : letter == 'D' ? 6 : letter == 'Y' ? 2 : -1;
    if (start < 0) continue;
    text += date.Mid(start, 2);
    text += separator;
  }
  text.DeleteRight(1);
  return text;
}

SString ToDbDate(const SString& text) {
  if (text.IsEmpty()) return text;
  const bool isYearFirst = text.SpanIncluding("0123456789").GetLength() == 4;
  SString order = isYearFirst ? SString("YMD") : SString(text::kDateOrder);
  order.MakeUpper();
  SString month, day, year;
  int position = 0;
  for (const char letter : order.view()) {
    SString* const part = letter == 'M'   ? &month
                          : letter == 'D' ? &day
                          : letter == 'Y' ? &year
                                          : nullptr;
    if (!part || !part->IsEmpty()) continue;
    if (position <= text.GetLength()) text.NextField(part, &position, " \t\n\r/-,.");
    ++position;
    if (part != &year) {
      if (part->GetLength() < 2) part->Prepend('0');
    } else if (!year.IsEmpty() && year.GetLength() < 4) {
      int32_t number = 0;
      year.ToLong(&number);
      year.SetLong(number + (number < 50 ? 2000 : 1900));
    }
  }
  return year + month + day;
}
