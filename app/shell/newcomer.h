// The one way in which imports bring a student in.
#pragma once

#include <vector>

#include "data/database/result_recorder.h"
#include "data/objects/teacher_options_dob.h"

struct SNewcomer {
  struct Result {
    SActivityResult values;
    SString date;  // as people write it
  };
  SString firstName;
  SString lastName;
  std::vector<Result> results;
  STeacherOptionsDob options;  // with his progress in them
};

// Adds him with his results, his options and a game that he can open. Whatever happens, he is then
// there whole or not at all. Somebody of his name who is there already stays as he is.
SAdmission BringStudentIn(SProgressDatabase& database, const SLoginNameObj& classLogin,
                          SNewcomer& newcomer);

// The students whom an import did not bring in, for the teacher who has to look after them.
struct SLeftOut {
  std::vector<SString> wereThere;
  std::vector<SString> hadNoRoom;
  std::vector<SString> hadNoUsableName;  // or their class had none

  void Note(SAdmission admission, const SString& name);
  // What is said below the summary: a line for each reason, with no more names than a box can show.
  // Empty when nobody was left out.
  SString Describe() const;
};

// What is said below the summary of an import that ended at `SAdmission::kFailed`.
SString DescribeStoppedImport(const SUserStore& store);
