#pragma once

#include "maker/people/login_name.h"
#include "maker/people/typed_name.h"

class SUserStore;

// The people among whom the log-on page lets choose. Never more than the edition allows.
struct SHoldLoginInfo {
  SLoginList teachers;  // in the network editions
  SLoginList classes;
  SLoginList students;  // of one class

  // There is no class to choose but the one that is always there.
  bool studentsOnly = false;

  // What the page begins with: the teachers, or else the classes, or else the students of this one.
  void Load(SUserStore& store, const SLoginNameObj& classLogin);

  // When a list can't be read it is empty; the store has told the user why.
  void LoadTeacherList(SUserStore& store);
  void LoadClassList(SUserStore& store);
  void LoadStudentList(SUserStore& store, const SLoginNameObj& classLogin);

  // Finds out whom a typed name means (typed_name.h). `ownClass` is the one whose students are
  // listed; null: none is. The other classes are only read when nobody in it has that name.
  STypedName FindStudent(SUserStore& store, const SString& typed,
                         const SLoginNameObj* ownClass) const;
};
