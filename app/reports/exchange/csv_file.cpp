#include "app/reports/exchange/csv_file.h"

#include <algorithm>
#include <utility>

#include "app/reports/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/file.h"
#include "framework/platform/dialogs/file_dialogs.h"
#include "host/base/text.h"

namespace {

// Whether a spreadsheet would take the text for a formula. Apostrophes before it don't count, so
// that the one that is put in front can be told from a text's own. Marks alone do nothing, as in
// "--/--/--".
bool IsFormula(std::string_view text) {
  const size_t start = std::min(text.find_first_not_of('\''), text.size());
  constexpr std::string_view kStarts = "=+-@\t";
  return start < text.size() && kStarts.find(text[start]) != kStarts.npos &&
         text.find_first_not_of("=+-@\t/_ ", start) != text.npos;
}

// Takes a field in quotes off the front; false when there is none. Spreadsheets put no quotes
// around names like "'t Hart" and "Akau'ola": an apostrophe encloses something only if one ends the
// field.
bool TakeQuoted(std::string_view* line, std::string* field) {
  const char quote = line->empty() ? ',' : line->front();
  if (quote != '"' && quote != '\'') return false;
  std::string text;
  size_t i = 1;
  for (; i < line->size(); ++i) {
    const char next = i + 1 < line->size() ? (*line)[i + 1] : ',';
    const bool isQuote = (*line)[i] == quote;
    if (isQuote && next != quote && (next == ',' || quote == '"')) break;
    if (isQuote && next == quote) ++i;  // doubled, it stands for itself
    text += (*line)[i];
  }
  if (i >= line->size() && quote == '\'') return false;
  line->remove_prefix(std::min(i + 1, line->size()));
  *field = text;
  return true;
}

SCsvLine ParseLine(std::string_view line) {
  SCsvLine fields;
  for (bool goesOn = true; goesOn;) {
    std::string field;
    line.remove_prefix(std::min(line.find_first_not_of(' '), line.size()));
    TakeQuoted(&line, &field);
    const size_t end = std::min(line.find(','), line.size());
    field += line.substr(0, end);
    if (field.starts_with('\'') && IsFormula(field)) field.erase(0, 1);
    fields.emplace_back(field);
    goesOn = end < line.size();
    line.remove_prefix(goesOn ? end + 1 : end);
  }
  return fields;
}

}  // namespace

SString QuoteCsvField(const SString& text) {
  std::string line(text.view());
  std::erase_if(line, host::IsControl);
  SString quoted = line;
  if (IsFormula(line)) quoted.Prepend('\'');
  if (quoted.FindOneOf(",;\t\"'") < 0) return quoted;
  quoted.Replace("\"", "\"\"");
  return Quoted(quoted);
}

SString ToCsvField(int16_t value) { return value == -1 ? SString() : std::to_string(value); }

std::string FormatCsv(const std::vector<SCsvLine>& lines) {
  std::string content;
  for (const SCsvLine& line : lines) {
    const char* separator = "";
    for (const SString& field : line) {
      content += separator;
      content += QuoteCsvField(field).view();
      separator = ",";
    }
    content += "\r\n";
  }
  return content;
}

std::vector<SCsvLine> ParseCsv(std::string_view content) {
  constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
  if (content.starts_with(kByteOrderMark)) content.remove_prefix(kByteOrderMark.size());
  const bool isUtf8 = host::IsUtf8(content);

  std::vector<SCsvLine> lines;
  while (!content.empty()) {
    const size_t end = std::min(content.find_first_of("\r\n"), content.size());
    const std::string_view line = content.substr(0, end);
    lines.push_back(
        ParseLine(isUtf8 ? host::FromUtf8(line, kUnknownCharacter) : std::string(line)));
    content.remove_prefix(end);
    const size_t lineEnd = content.starts_with("\r\n") ? 2 : 1;
    content.remove_prefix(std::min(lineEnd, content.size()));
  }
  return lines;
}

const SFileType& GetCsvFileType() {
  constexpr uint32_t kCode = FourCode("CSVL");
  RegisterFileType(kCode, text::kCsvFileType);
  return GetFileType(kCode);
}

bool AskSaveCsvFile(SFileSpec& file, const SString& defaultName) {
  return AskSaveFile(file, GetCsvFileType(), defaultName);
}

bool SaveCsvFile(SFileSpec& file, const std::vector<SCsvLine>& lines) {
  if (file.SaveContent(FormatCsv(lines))) return true;
  AnnounceMessage(
      SString().FormatArgs(text::kNoAccessForExport, host::FromUtf8(file.GetName().view())));
  return false;
}

bool ReadCsvFile(const SFileSpec& file, std::vector<SCsvLine>* lines) {
  std::string content;
  SFile reader;
  if (!reader.Open(SOpenMode::kRead, file) || !reader.ReadAll(&content)) return false;
  *lines = ParseCsv(content);
  return true;
}

void ExportCsvFile(const SString& defaultName, const std::vector<SCsvLine>& lines,
                   STextId doneText) {
  SFileSpec file;
  if (AskSaveCsvFile(file, defaultName) && SaveCsvFile(file, lines)) AnnounceMessageByID(doneText);
}
