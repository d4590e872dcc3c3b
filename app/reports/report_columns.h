// What the reports show of their rows. Each kind of report is a table of columns, and a list of the
// fields that it exports.
#pragma once

#include <vector>

#include "data/database/progress_reports.h"

enum class ReportKind { kMissionSummary, kLesson, kActivity, kRecordSelection, kCharts };

// Below 0: the first row comes first; 0: they are equal here.
using SRowCompare = int (*)(const SixStringRecord& a, const SixStringRecord& b);

struct SReportColumn {
  STextId title;
  int32_t width;
  int32_t printWidth;
  SString (*getText)(const SixStringRecord& row);
  // What sorting by this column goes by. What is equal then comes in the order of the report.
  std::vector<SRowCompare> order;
  bool hasLines = false;  // its texts may have several lines
};

struct SReportField {
  STextId title;
  SString (*getText)(const SixStringRecord& row);
};

struct SReportTable {
  std::vector<SReportColumn> columns;
  std::vector<SRowCompare> order;
  std::vector<SReportField> fields;  // of an exported line
  int shownRows;                     // at once, without the titles
  int32_t rowHeight = 18;
  int selectedRow = 0;  // at first; 0 is that of the titles
};

const SReportTable& GetReportTable(ReportKind kind);

void SortReportRows(SReportRows& rows, ReportKind kind, int column, bool reversed = false);

// --- Parts of the texts

// "Class: Room 7".
SString WithLabel(STextId label, const SString& value, const char* separator = ": ");
// First and last name in the order that the teacher chose.
SString GetReportName(const SixStringRecord& row);
SString GetActivityName(int16_t activity);
