#pragma once

#include "app/shell/newcomer.h"
#include "importer/old_data_reader.h"

class SStatusWindow;

namespace importer {

// Brings the people of an earlier version into the data folder, with their progress, options and
// results.
//
// Nothing that is there is changed: who has the name of somebody in his class is left out whole,
// and classes and teachers of the same name receive those that they lack. When something can't be
// saved the rest is only counted.
class SImportEngine {
 public:
  struct Count {
    int32_t added = 0;
    int32_t found = 0;  // in the old data
  };

  SImportEngine(SProgressDatabase& database, SOldDataReader& reader);

  // How many classes there are to go through: the range of the progress that is shown.
  uint32_t CountClasses();
  // The window may be null.
  void Run(SStatusWindow* status);
  bool IsStopped() const { return isStopped_; }

  const Count& GetTeachers() const { return teachers_; }
  const Count& GetClasses() const { return classes_; }
  const Count& GetStudents() const { return students_; }
  const SLeftOut& GetLeftOut() const { return leftOut_; }

 private:
  // `canEnter`: their teacher, or class, is there to take them.
  void ImportTeacher(const SOldListItem& old);
  void ImportClasses(int32_t teacher, bool canEnter);
  void ImportStudents(int32_t teacher, const SOldListItem& oldClass, bool canEnter);
  void DropDefaultClass(int32_t teacher);
  // Counts what came of it, and answers whether he is there now.
  bool Note(SAdmission admission, Count* count);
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
  SLeftOut leftOut_;
  bool isStopped_ = false;
};

}  // namespace importer
