#include "maker/application/hold_login_info.h"

#include "maker/people/user_store.h"

namespace {

void Limit(SLoginList* list, int most) {
  if (most >= 0 && list->size() > static_cast<size_t>(most)) list->resize(most);
}

}  // namespace

void SHoldLoginInfo::Load(SUserStore& store, const SLoginNameObj& classLogin) {
  *this = SHoldLoginInfo();
  if (store.GetSettings().HasTeachers()) return LoadTeacherList(store);
  if (store.GetSettings().HasClasses()) LoadClassList(store);
  studentsOnly = classes.empty() || (classes.size() == 1 && IsDefaultClassLogin(classes.front()));
  if (studentsOnly) LoadStudentList(store, classLogin);
}

void SHoldLoginInfo::LoadTeacherList(SUserStore& store) {
  if (!store.ReadTeacherList(&teachers)) teachers.clear();
  Limit(&teachers, store.GetSettings().maxTeachers);
}

void SHoldLoginInfo::LoadClassList(SUserStore& store) {
  if (!store.ReadClassList(&classes)) classes.clear();
  Limit(&classes, store.GetSettings().maxClasses);
}

void SHoldLoginInfo::LoadStudentList(SUserStore& store, const SLoginNameObj& classLogin) {
  if (!store.ReadStudentList(&students, classLogin)) students.clear();
  Limit(&students, store.GetSettings().maxStudents);
}

STypedName SHoldLoginInfo::FindStudent(SUserStore& store, const SString& typed,
                                       const SLoginNameObj* ownClass) const {
  std::vector<SClassList> lists;
  if (ownClass) lists.push_back({*ownClass, students});
  const STypedName found = FindByTypedName(typed, lists, ownClass);
  if (found.isWhole || studentsOnly) return found;
  for (const SLoginNameObj& other : classes) {
    if (ownClass && other.IsSameAs(*ownClass)) continue;
    SClassList list{other, {}};
    if (store.LookUpStudents(&list.students, other)) lists.push_back(std::move(list));
  }
  return FindByTypedName(typed, lists, ownClass);
}
