#include "app/shell/newcomer.h"

#include <algorithm>

#include "app/shell/texts.h"
#include "data/objects/game_dob.h"
#include "framework/foundation/dob_file.h"
#include "maker/people/name_list.h"
#include "maker/people/store_names.h"

namespace {

bool RecordResults(SProgressDatabase& database, const SLoginNameObj& classLogin,
                   const SLoginNameObj& student, const std::vector<SNewcomer::Result>& results) {
  ResultRecorder recorder(database);
  const SRosterPlace place = database.GetStore().GetPlace(&classLogin);
  const auto record = [&](const SNewcomer::Result& result) {
    return recorder.RecordImportedResult(place, student, result.date, result.values);
  };
  return std::ranges::all_of(results, record) && database.FlushToDisk();
}

bool SaveProgress(const SUserStore& store, const SLoginNameObj& student, const SFileSpec& folder,
                  STeacherOptionsDob& options) {
  SGameDob game;
  game.firstName = student.firstName;
  game.lastName = student.lastName;
  game.gameOptions.CopyFrom(options.gameOptions);
  return game.WriteToFile(SFileSpec(folder.GetPath() + store.GetAutoSaveFileName())) &&
         SaveDobToFile(options, SFileSpec(folder.GetPath() + store::kOptionsFile));
}

// Adds "REASON: Ann Lee, Bo Ray and 12 more".
void AddLine(STextId reason, const std::vector<SString>& students, SString* text) {
  constexpr size_t kMostNames = 3;
  if (students.empty()) return;
  *text += "\n\n" + SString().FormatArgs(reason, ListNames(students, kMostNames));
}

}  // namespace

SAdmission BringStudentIn(SProgressDatabase& database, const SLoginNameObj& classLogin,
                          SNewcomer& newcomer) {
  SUserStore& store = database.GetStore();
  if (!database.OpenDatabase()) return SAdmission::kFailed;
  return store.AdmitStudent(classLogin, newcomer.firstName, newcomer.lastName,
                            [&](const SLoginNameObj& student, const SFileSpec& folder) {
                              return SaveProgress(store, student, folder, newcomer.options) &&
                                     RecordResults(database, classLogin, student, newcomer.results);
                            });
}

void SLeftOut::Note(SAdmission admission, const SString& name) {
  if (admission == SAdmission::kWasThere) wereThere.push_back(name);
  if (admission == SAdmission::kNoRoom) hadNoRoom.push_back(name);
}

SString SLeftOut::Describe() const {
  SString text;
  AddLine(text::kWereThere, wereThere, &text);
  AddLine(text::kHadNoRoom, hadNoRoom, &text);
  AddLine(text::kHadNoUsableName, hadNoUsableName, &text);
  return text;
}

SString DescribeStoppedImport(const SUserStore& store) {
  return "\n\n" + SString(text::kImportStopped) + "\n\n" + store.GetAdvice();
}
