#pragma once

#include "data/database/progress_database.h"
#include "data/objects/game_dob.h"
#include "data/objects/teacher_options_dob.h"
#include "importer/old_data_reader.h"

class SStatusWindow;

namespace importer {

// Brings the people of an earlier version into the data folder, with their progress, options and
// results.
//
// Nothing that is there is changed: who has the name of somebody in his class is left out whole,
// and classes and teachers of the same name receive those that they lack.
class SImportEngine {
 public:
  struct Count {
    int32_t added = 0;
    int32_t found = 0;  // in the old data
  };

  SImportEngine(SProgressDatabase& database, SOldDataReader& reader);

  // How many classes there are to go through: the range of the progress that is shown.
  uint32_t CountClasses();
  void Run(SStatusWindow& status);

  const Count& GetTeachers() const { return teachers_; }
  const Count& GetClasses() const { return classes_; }
  const Count& GetStudents() const { return students_; }

 private:
  void ImportTeacher(const SOldListItem& old);
  void ImportClasses(int32_t teacher, bool isNewTeacher);
  void ImportStudents(int32_t teacher, const SOldListItem& oldClass);
  void ImportStudent(const SOldStudentRecord& old, SLoginList* students);
  // False when not all could be stored.
  bool StoreProgress(const SOldStudentRecord& old, const SLoginNameObj& student);
  bool ImportLesson(const SOldLessonEntry& lesson, int16_t mission, const SLoginNameObj& student,
                    STeacherOptionsDob* options);
  void ShowStatus(const SString& student = {});

  SProgressDatabase& database_;
  SUserStore& store_;
  SOldDataReader& reader_;
  SStatusWindow* status_ = nullptr;

  // Whom the people go to now.
  SLoginNameObj teacher_;
  SLoginNameObj class_;

  Count teachers_;
  Count classes_;
  Count students_;
};

}  // namespace importer
