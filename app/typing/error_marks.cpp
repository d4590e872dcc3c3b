#include "app/typing/error_marks.h"

#include "data/objects/session_dob.h"

SErrorList CompareTestLine(const SSessionDob& session, int line, const SString& typed,
                           uint16_t& missed) {
  const bool isCutOff = session.endedByClock && line + 1 >= session.typedStrings.GetCount();
  SErrorList errors;
  CompareTypedText({&session.stringsToType[line], 1}, typed, errors, false, missed, isCutOff);
  return errors;
}

SErrorList CompareForPrint(const SSessionDob& session) {
  SErrorList all;
  const int lines = std::min(session.typedStrings.GetCount(), session.stringsToType.GetCount());
  int offset = 0;
  for (int i = 0; i < lines; ++i) {
    const SString& typed = session.typedStrings[i];
    uint16_t missed = 0;
    for (const SErrorObject& error : CompareTestLine(session, i, typed, missed)) {
      all.push_back({static_cast<int16_t>(error.position + offset), error.value});
    }
    offset += typed.GetLength() + 1;
  }
  return all;
}

void MarkOmissions(SString& text, const SErrorList& errors) {
  int marks = 0;
  for (const SErrorObject& error : errors) {
    if (error.IsOmission()) text.Insert(error.position + marks++, kOmissionMark);
  }
}

void RemoveOmissionMarks(SString& text) {
  std::string rest(text.view());
  std::erase(rest, kOmissionMark);
  text = rest;
}

std::vector<bool> FindWrongCharacters(const SString& markedText, const SErrorList& errors) {
  std::vector<bool> wrong(markedText.GetLength());
  size_t next = 0;   // the first error that isn't over
  int position = 0;  // in the text without marks
  for (int i = 0; i < markedText.GetLength(); ++i) {
    if (markedText[i] == kOmissionMark) {
      wrong[i] = true;
      continue;
    }
    while (next < errors.size() &&
           errors[next].position + std::max<int>(errors[next].value, 0) <= position) {
      ++next;
    }
    wrong[i] = next < errors.size() && errors[next].position <= position;
    ++position;
  }
  return wrong;
}

void DrawErrors(SDrawObj& port, std::string_view line, const std::vector<bool>& wrong, size_t first,
                const SPoint& place, const SErrorLine& underline) {
  constexpr SColor kWrongColor = 0x0000FF;
  const SColor color = port.GetTextColor();
  const int32_t bottom = place.y + port.GetCurrentFontMetrics().height + underline.offset;
  const auto isWrong = [&](size_t i) { return first + i < wrong.size() && wrong[first + i]; };
  for (size_t start = 0, end; start < line.size(); start = end) {
    for (end = start + 1; end < line.size() && isWrong(end) == isWrong(start);) ++end;
    const int32_t left = place.x + port.GetTextWidth(line.substr(0, start));
    const int32_t right = place.x + port.GetTextWidth(line.substr(0, end));
    port.SetTextColor(isWrong(start) ? kWrongColor : color);
    port.DrawTextAt(line.substr(start, end - start), left, place.y);
    if (isWrong(start)) {
      port.FillRect({left, bottom, right, bottom + underline.width}, kWrongColor);
    }
  }
  port.SetTextColor(color);
}
