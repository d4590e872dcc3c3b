// Students on their way to another computer: what they have done, as lines of a comma-separated
// file.
//
//   Tapwise 3 Student Data,,,,,,,,,,,
//   Class,First Name,Last Name,Mission No.,Date,Activity,Score or WPM,...
//   Room 7,Ann,Lee,1,09/03/01,Lesson,,94,,90,,          for each of her results
//   Room 7,Ann,Lee,4,09/12/01,Current Mission,,,,,,     where she goes on
//
// The reports on the other computer then say the same, but for the errors by key, which stay
// behind.
#pragma once

#include <optional>
#include <vector>

#include "app/reports/exchange/csv_file.h"
#include "app/shell/newcomer.h"
#include "data/database/progress_database.h"

struct SClassMembers {
  SLoginNameObj classLogin;
  SLoginList students;
};

// Nothing when not all of it could be read.
std::optional<std::vector<SCsvLine>> ExportStudentData(SProgressDatabase& database,
                                                       const std::vector<SClassMembers>& classes);

// Whether something else than commas divides the title or the headings. Spreadsheets of some
// countries write semicolons, and others can be told to write tabs.
bool HasOtherSeparators(const std::vector<SCsvLine>& lines);

struct SImportCount {
  int imported = 0;
  int total = 0;           // students in the file
  int resultsLeftOut = 0;  // of those who were imported, because they can't be understood
  bool isStopped = false;  // something could not be saved, and the rest was not tried
  SLeftOut leftOut;
  bool areNamesUnclear = false;  // which are the first, so that nobody was imported
};

// Adds the students, and their classes where they are missing. Whoever is there already stays as he
// is. The user store tells when a class is full. A line that has only the names, as in a class
// list, adds the student.
//
// Nothing when the lines don't come from an export of student data.
std::optional<SImportCount> ImportStudentData(SProgressDatabase& database,
                                              const std::vector<SCsvLine>& lines);
