// Comma-separated files: what the reports export, and what carries students to another computer.
//
// Plain 8-bit text. Each line holds fields divided by commas and ends with CR LF.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"

using SCsvLine = std::vector<SString>;

// A field as it stands in a file: enclosed in double quotes when it contains a quote of either kind
// or what may divide fields (a comma, and elsewhere a semicolon or a tab), and then with every
// double quote doubled. Control characters are left out: a line break would begin a new row.
//
// Spreadsheets run what begins like a formula, and a child may call himself "=1+1". Such a text
// gets an apostrophe in front, which `ParseCsv` takes off again.
SString QuoteCsvField(const SString& text);

// A number as a field; -1, which stands for no value, is an empty one.
SString ToCsvField(int16_t value);

std::string FormatCsv(const std::vector<SCsvLine>& lines);

// Reads what others write, too: lines may end with CR, LF or both, fields may be enclosed in either
// kind of quotes, and blanks before a field don't count. Spreadsheets write UTF-8, with or without
// a byte order mark; a character of theirs that we don't have becomes kUnknownCharacter.
constexpr char kUnknownCharacter = '\x1A';
std::vector<SCsvLine> ParseCsv(std::string_view content);

// "CSVL", for the file dialogs.
const SFileType& GetCsvFileType();

// Asks where to save. False, without a word, when the user cancels.
bool AskSaveCsvFile(SFileSpec& file, const SString& defaultName);

// Writes the whole file, or leaves what was there. On failure the user is told, and the answer is
// false.
bool SaveCsvFile(SFileSpec& file, const std::vector<SCsvLine>& lines);

// False when the file can't be read. The user isn't told.
bool ReadCsvFile(const SFileSpec& file, std::vector<SCsvLine>* lines);

// The whole way of a report: asks, writes, and announces `doneText`.
void ExportCsvFile(const SString& defaultName, const std::vector<SCsvLine>& lines,
                   STextId doneText);
